/*
 * Keeps instances for reuse, in one pool for each name, with an active and an inactive list of
 * ids. What is known of an instance stands in members_ under its id, and an id in a list relies on
 * its entry there. Spawn takes an inactive instance or creates one, and handOut activates it and
 * tells its ISpawnable components; Despawn leads through takeBack, which tells them again, to
 * putAway, which files it as inactive. Those hooks are foreign code that may call back into the
 * pools, so flags and the life number are checked between the steps.
 */
#include "game/framework/pools/PoolManager.h"

#include <algorithm>
#include <stdexcept>

#include "base/Log.h"
#include "engine/core/Template.h"
#include "engine/core/Type.h"
#include "game/framework/TimeController.h"
#include "game/framework/pools/ISpawnable.h"
#include "game/framework/pools/PoolExpander.h"

namespace KTV {

using engine::Object;

void describe(engine::Type<PoolManager>& type) {
  type.field("keepAcrossSceneLoads", &PoolManager::keepAcrossSceneLoads_);
}
static engine::Registered<PoolManager> registered;

namespace {

// Logs what a hook throws and goes on, so that one failing component can't leave the lists and
// flags of the instance half changed.
template <class Call>
void guarded(const Object& instance, const char* what, const Call& call) {
  try {
    call();
  } catch (...) {
    base::Log::exception(std::string(what) + " of '" + instance.name() + "'");
  }
}

void remove(std::vector<int32_t>& ids, int32_t id) {  // the newest are asked for most
  auto it = std::find(ids.rbegin(), ids.rend(), id);
  // A reverse iterator's base lies one element further on, hence the step. With ids 4, 7, 9 and id
  // 7, it.base() is at 9 and next(it).base() at 7.
  if (it != ids.rend()) ids.erase(std::next(it).base());
}

}  // namespace

PoolManager& PoolManager::service() { return *Instance(); }

void PoolManager::onCreate() {
  // Only the instance that Instance() gives may serve; a further one removes its own object.
  if (Instance() != this) return object().destroy();
  if (keepAcrossSceneLoads_) object().keepAcrossLoads();
}

void PoolManager::onFrame() {
  if (poolExpander_) poolExpander_->OnUpdate();
}

Object& PoolManager::spawn(const Object& original, engine::Vec3 position, engine::Quat rotation, Object* parent,
                           const InitCallback& initCallback) {
  PoolManager& pools = service();
  Object* instance = pools.takeInactive(original.name());
  if (instance) {
    // Putting it away began a new life too. This one also cuts off what was started while it lay
    // in the pool.
    instance->beginNewLife();
    instance->setParent(parent, false);
    instance->setPosition(position);
    instance->setRotation(rotation);
    // Same as create does for a new one. Adopted instances are left out, since they were not made
    // here.
    if (!parent && pools.members_.at(instance->id()).made) instance->keepAcrossLoads();
  } else {
    instance = &pools.create(original, position, rotation, parent);
  }
  pools.handOut(*instance, initCallback);
  return *instance;
}

Object* PoolManager::takeInactive(const std::string& name) {
  auto pool = pools_.find(name);
  if (pool == pools_.end()) return nullptr;
  std::vector<int32_t>& ids = pool->second.inactive;
  // The one put away last is taken first. Ids whose object was destroyed meanwhile are dropped on
  // the way along with their members, until a living one turns up or the list is empty.
  while (!ids.empty()) {
    const int32_t id = ids.back();
    ids.pop_back();
    if (Object* instance = members_.at(id).object.get()) return instance;
    members_.erase(id);
  }
  return nullptr;
}

Object& PoolManager::create(const Object& original, engine::Vec3 position, engine::Quat rotation, Object* parent) {
  Object& instance = engine::Template::instantiate(original, position, rotation, parent);
  if (!parent) instance.keepAcrossLoads();
  adopt(instance).made = true;
  return instance;
}

PoolManager::Member& PoolManager::adopt(Object& instance) {
  Member& member = members_[instance.id()];
  member.object = &instance;
  // Looked up once and kept for all later hand-outs, so an ISpawnable that is added to the object
  // afterwards is not told.
  member.spawnables = instance.all<ISpawnable>();
  return member;
}

bool PoolManager::isHandedOut(const Object& instance, uint32_t life) const {
  auto it = members_.find(instance.id());
  // Being active is not enough: a hook may have given the instance back and had it handed out
  // anew. Then it is active again, but its life number differs from the one the caller noted.
  return it != members_.end() && it->second.active && !it->second.leaving && instance.life() == life &&
         !instance.isDestroyed();
}

// Everything that is called here may take the instance back, and even hand it out again.
void PoolManager::handOut(Object& instance, const InitCallback& initCallback) {
  const uint32_t life = instance.life();
  Member& member = members_.at(instance.id());
  // The address stays good while other pools are added, as a std::map doesn't move its entries.
  // ClearAll drops pools and members together for the same reason.
  member.pool = &pools_[instance.name()];
  member.pool->active.push_back(instance.id());
  member.active = true;
  if (initCallback) guarded(instance, "initialisation", [&] { initCallback(instance); });
  if (isHandedOut(instance, life)) instance.setActive(true);
  // isHandedOut comes before the look at member, because a hook may have cleared the pools and
  // member would then be gone.
  for (size_t i = 0; isHandedOut(instance, life) && i < member.spawnables.size(); ++i) {
    // Set before the call, so that a component which gives the instance back from its own OnSpawn
    // hears OnDespawn too. If the second of three does so, told is 2: the first two hear
    // OnDespawn, and the third hears neither.
    member.told = i + 1;
    guarded(instance, "OnSpawn", [&] { member.spawnables[i]->OnSpawn(); });
  }
}

void PoolManager::takeBack(Object& instance) {
  Member& member = members_.at(instance.id());
  // From here on Despawn ignores the instance, so an OnDespawn that calls it doesn't start this
  // all over.
  member.leaving = true;
  for (size_t i = 0; !instance.isDestroyed() && i < member.told; ++i) {
    guarded(instance, "OnDespawn", [&] { member.spawnables[i]->OnDespawn(); });
  }
  putAway(instance);
  auto pending = despawnRoutineByInstanceId_.find(instance.id());
  if (pending == despawnRoutineByInstanceId_.end()) return;
  // A delayed return that is still waiting would otherwise hit the next user of the instance.
  stop(pending->second);
  despawnRoutineByInstanceId_.erase(pending);
}

void PoolManager::putAway(Object& instance) {
  const int32_t id = instance.id();
  if (!members_.count(id)) return;  // all pools were cleared meanwhile
  Member& member = members_.at(id);
  // Uses the pool noted at the hand-out and not the present name, which may have changed since. It
  // is null for an instance that comes straight from create or AddToPool.
  if (member.pool) remove(member.pool->active, id);
  member.leaving = true;  // also for those that never were handed out: their disable hooks may ask for it
  instance.setParent(&object(), false);
  instance.setActive(false);
  instance.beginNewLife();
  // Hooks that ran during the steps above may have destroyed it. Then it is forgotten instead of
  // filed.
  if (instance.isDestroyed()) {
    members_.erase(id);
    return;
  }
  member.active = member.leaving = false;
  member.told = 0;
  member.pool = &pools_[instance.name()];
  member.pool->inactive.push_back(id);  // last, so that no hook above was handed this very one
}

void PoolManager::Despawn(Object& instance) {
  if (instance.isDestroyed()) return;
  PoolManager* pools = Instance();
  // Without a service the iterator is an empty one, and the test of pools below keeps it from
  // being compared.
  auto member = pools ? pools->members_.find(instance.id()) : decltype(pools->members_.end()){};
  if (!pools || member == pools->members_.end() || !pools->pools_.count(instance.name())) {
    // Also reached when there is no service, or when the instance now has a name that no pool has.
    instance.destroy();
  } else if (member->second.active && !member->second.leaving) {
    pools->takeBack(instance);
  }
}

void PoolManager::Despawn(Object& instance, float delay) {
  // Written as a negation so that NaN, like zero and negative delays, means at once.
  if (!(delay > 0) || !Instance()) return Despawn(instance);
  PoolManager& pools = service();
  auto member = pools.members_.find(instance.id());
  if (member != pools.members_.end() && !member->second.active) return;
  engine::RoutineHandle& routine = pools.despawnRoutineByInstanceId_[instance.id()];
  // A routine that is waiting already stays: after a request for 2 seconds, one for 1 second
  // changes nothing.
  if (!routine) routine = pools.start(pools.despawnLater(&instance, delay));
}

engine::Routine PoolManager::despawnLater(base::Ref<Object> instance, float delay) {
  const int32_t id = instance->id();
  co_await TimeController::GetNewTimedWait(delay);
  // Erased before Despawn, or takeBack would find the entry and stop the very routine that is
  // running it. The id was noted before the wait because the object may be gone after it.
  despawnRoutineByInstanceId_.erase(id);
  if (instance) Despawn(*instance);
}

void PoolManager::DespawnAllActiveObjects() {
  if (!Instance()) return;
  // Collected first, as Despawn takes ids out of the lists that are walked here.
  std::vector<Object*> all;
  for (auto& [name, pool] : service().pools_) {
    for (Object* instance : service().living(pool.active)) all.push_back(instance);
  }
  for (Object* instance : all) Despawn(*instance);
}

void PoolManager::ExpandPoolWithSize(const Object& original, int size) {
  PoolManager& pools = service();
  // These go straight into the pool without a hand-out, so their components hear neither OnSpawn
  // nor OnDespawn.
  for (int i = 0; i < size; ++i) pools.putAway(pools.create(original, {}, {}, nullptr));
}

void PoolManager::ExpandPoolToSize(const Object& original, int toSize) {
  // Active instances count too. From 3 to 5 makes 2 more; from 8 to 5 gives -3, which adds nothing
  // and removes nothing.
  ExpandPoolWithSize(original, toSize - GetPoolSize(original.name()));
}

void PoolManager::AddToPool(Object& instance) {
  PoolManager& pools = service();
  if (pools.members_.count(instance.id())) return;
  pools.adopt(instance);
  // An active object counts as in use: it leaves its parent and its components hear OnSpawn. An
  // inactive one is filed as free.
  if (instance.isActiveSelf()) {
    instance.setParent(nullptr);
    pools.handOut(instance, {});
  } else {
    pools.putAway(instance);
  }
}

std::vector<Object*> PoolManager::living(std::vector<int32_t>& ids) {
  std::vector<Object*> result;
  // The predicate also collects the living and erases the members of the others, so list and
  // members_ stay in step.
  std::erase_if(ids, [&](int32_t id) {
    Object* instance = members_.at(id).object.get();
    if (instance) {
      result.push_back(instance);
    } else {
      members_.erase(id);
    }
    return !instance;
  });
  return result;
}

int PoolManager::GetActivePoolSize(std::string_view name) {
  if (!Instance()) return 0;
  auto pool = service().pools_.find(name);
  return pool == service().pools_.end() ? 0 : static_cast<int>(service().living(pool->second.active).size());
}

int PoolManager::GetInactivePoolSize(std::string_view name) {
  if (!Instance()) return 0;
  auto pool = service().pools_.find(name);
  return pool == service().pools_.end() ? 0 : static_cast<int>(service().living(pool->second.inactive).size());
}

std::vector<std::string> PoolManager::PoolNames() {
  std::vector<std::string> names;
  if (!Instance()) return names;
  for (const auto& [name, pool] : service().pools_) names.push_back(name);
  return names;
}

void PoolManager::ClearPool(const Object& original) {
  if (!Instance()) return;
  PoolManager& pools = service();
  auto pool = pools.pools_.find(original.name());
  if (pool == pools.pools_.end()) return;
  for (std::vector<int32_t>* ids : {&pool->second.inactive, &pool->second.active}) {
    for (Object* instance : pools.living(*ids)) instance->destroy();
    // A second pass, to drop the ids of those just destroyed. The emptied pool itself stays under
    // its name.
    pools.living(*ids);
  }
}

void PoolManager::ClearAll() {
  if (!Instance()) return;
  PoolManager& pools = service();
  for (auto ids : {&Pool::active, &Pool::inactive}) {
    for (auto& [name, pool] : pools.pools_) {
      for (Object* instance : pools.living(pool.*ids)) instance->destroy();
    }
  }
  pools.pools_.clear();
  pools.members_.clear();
}

}  // namespace KTV
