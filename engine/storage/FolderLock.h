#pragma once
// Keeps a data folder for one program, from its start to its end.

#include <string>

namespace ravo {

class FolderLock {
public:
    /// Makes the folder if need be. Throws std::runtime_error, with a text for the player, when another program holds
    /// the folder or nothing can be saved in it.
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

private:
    int _file = -1;
};

}
