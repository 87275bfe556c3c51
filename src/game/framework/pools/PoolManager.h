#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Only.h"

namespace KTV {

class ISpawnable;
class PoolExpander;

// Short-lived objects are taken from pools and given back instead of being created and destroyed. A pool has the name
// of its template, and so has every instance. The service and all that it creates outlive scene loads.
//
// Every hand-out begins a new life of the object (see LifeRef): nothing that was started for an earlier user reaches
// the next one. Scale, the places of children and the state of components stay as the last user left them.
class PoolManager : public engine::Component {
 public:
  using InitCallback = std::function<void(engine::Object& instance)>;
  struct NoCallback {};
  template <class Init, class T>
  static constexpr bool TAKES =
      std::is_same_v<Init, NoCallback> || std::is_invocable_v<Init&, T&> || std::is_invocable_v<Init&, engine::Object&>;

  static engine::Only<PoolManager> Instance() { return {}; }

  // Hands out an instance of a template, which is given as its object or as a component on it; the same kind comes
  // back. Below a parent, place and rotation are relative to it. The callback gets that component or the object, before
  // a reused instance is activated and before its OnSpawn.
  template <class T, class Init = NoCallback>
    requires TAKES<Init, T>
  static T& Spawn(const T& original, engine::Vec3 position, engine::Quat rotation, engine::Object* parent,
                  Init initCallback = {}) {
    if constexpr (std::is_same_v<T, engine::Object>) {
      return spawn(original, position, rotation, parent, callback<T>(std::move(initCallback)));
    } else {
      return *spawn(original.object(), position, rotation, parent, callback<T>(std::move(initCallback)))
                  .template get<T>();
    }
  }
  template <class T, class Init = NoCallback>
    requires TAKES<Init, T>
  static T& Spawn(const T& original, engine::Vec3 position, engine::Quat rotation = {}, Init initCallback = {}) {
    return Spawn(original, position, rotation, static_cast<engine::Object*>(nullptr), std::move(initCallback));
  }
  template <class T, class Init = NoCallback>
    requires TAKES<Init, T>
  static T& Spawn(const T& original, engine::Object* parent, Init initCallback = {}) {
    return Spawn(original, engine::Vec3{}, engine::Quat{}, parent, std::move(initCallback));
  }
  template <class T, class Init = NoCallback>
    requires TAKES<Init, T>
  static T& Spawn(const T& original, Init initCallback = {}) {
    return Spawn(original, static_cast<engine::Object*>(nullptr), std::move(initCallback));
  }

  // Takes it back; destroys it when no pool made or adopted it. Nothing happens when it lies in its pool already or is
  // just being taken back.
  static void Despawn(engine::Object& instance);
  // After seconds of game time; the first request stands until it is done or the instance goes back earlier.
  static void Despawn(engine::Object& instance, float delay);
  static void DespawnAllActiveObjects();

  static void ExpandPoolWithSize(const engine::Object& original, int size);  // by `size` more
  static void ExpandPoolToSize(const engine::Object& original, int toSize);
  static void AddToPool(engine::Object& instance);  // adopts it into the pool of its present name

  static int GetPoolSize(std::string_view name) { return GetActivePoolSize(name) + GetInactivePoolSize(name); }
  static int GetActivePoolSize(std::string_view name);
  static int GetInactivePoolSize(std::string_view name);
  static std::vector<std::string> PoolNames();

  static void ClearPool(const engine::Object& original);  // destroys all of its instances
  static void ClearAll();

  void onCreate() override;
  void onFrame() override;

 private:
  friend void describe(engine::Type<PoolManager>& type);

  struct Pool {  // ids, in order of entry
    std::vector<int32_t> active, inactive;
  };
  struct Member {
    base::Ref<engine::Object> object;
    std::vector<ISpawnable*> spawnables;
    Pool* pool = nullptr;
    size_t told = 0;       // how many of them heard OnSpawn and not yet OnDespawn
    bool active = false;   // handed out
    bool leaving = false;  // being taken back
    bool made = false;     // by the pool
  };

  template <class T, class Init>
  static InitCallback callback(Init init) {
    if constexpr (std::is_same_v<Init, NoCallback>) {
      return {};
    } else if constexpr (std::is_same_v<T, engine::Object> || !std::is_invocable_v<Init&, T&>) {
      return init;
    } else {
      return [init = std::move(init)](engine::Object& instance) mutable { init(*instance.get<T>()); };
    }
  }

  static engine::Object& spawn(const engine::Object& original, engine::Vec3 position, engine::Quat rotation,
                               engine::Object* parent, const InitCallback& initCallback);
  static PoolManager& service();  // throws without one

  engine::Object* takeInactive(const std::string& name);
  engine::Object& create(const engine::Object& original, engine::Vec3 position, engine::Quat rotation,
                         engine::Object* parent);
  Member& adopt(engine::Object& instance);
  void handOut(engine::Object& instance, const InitCallback& initCallback);
  void takeBack(engine::Object& instance);
  void putAway(engine::Object& instance);
  engine::Routine despawnLater(base::Ref<engine::Object> instance, float delay);

  bool isHandedOut(const engine::Object& instance, uint32_t life) const;
  std::vector<engine::Object*> living(std::vector<int32_t>& ids);  // forgets the destroyed ones

  engine::Only<PoolExpander> poolExpander_;
  bool keepAcrossSceneLoads_ = true;
  std::map<std::string, Pool, std::less<>> pools_;
  std::unordered_map<int32_t, Member> members_;  // by id
  std::unordered_map<int32_t, engine::RoutineHandle> despawnRoutineByInstanceId_;
};

}  // namespace KTV
