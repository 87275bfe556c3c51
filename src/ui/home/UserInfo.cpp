#include "ui/home/UserInfo.h"

#include "GCore/core/GCore.h"
#include "GCore/core/Inventory.h"
#include "GCore/economy/Timeline.h"
#include "engine/core/Type.h"

namespace KTV {

static engine::Registered<UserInfo> registered;

static kvlib::Inventory& inventory() { return kvlib::GCore::get().getInventory(); }

int UserInfo::Rank() const { return inventory().getRank(); }
int UserInfo::Level() const { return kvlib::GCore::get().getXPTimeline().getTimelineRank(); }
int UserInfo::CurrentLevelXP() const { return inventory().getXPForRank(Rank()); }
int UserInfo::XP() const { return inventory().getXP() - CurrentLevelXP(); }
int UserInfo::Gold() const { return inventory().getGold(); }
int UserInfo::Crystals() const { return inventory().getCrystals(); }
int UserInfo::Tokens() const { return inventory().getTokens(); }

}  // namespace KTV
