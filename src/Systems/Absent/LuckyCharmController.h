#pragma once
// The lucky charms that come with purchases.

#include "src/Systems/Absent/Absent.h"

namespace ravo {

class LuckyCharmController : public Absent<LuckyCharmController> {
public:
    virtual void setLuckyCharmX3Sign(bool /*on*/) {}
};

}
