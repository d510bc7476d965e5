#pragma once

namespace ravo {

/// Offers the dialogs that belong to no feature, each under its popup key.
void loadCommonDialogs();

}
