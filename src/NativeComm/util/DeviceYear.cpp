#include "NativeComm/util/DeviceYear.h"

#include <unistd.h>

#include <algorithm>
#include <fstream>

namespace NativeComm::util {

namespace {

DeviceYear::Hardware thisDevice() {
  DeviceYear::Hardware hardware;
  hardware.memoryMB = static_cast<int>(static_cast<int64_t>(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20);
  hardware.cores = static_cast<int>(sysconf(_SC_NPROCESSORS_ONLN));
  int kiloHertz = 0;
  if (std::ifstream("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq") >> kiloHertz) {
    hardware.clockSpeedMHz = kiloHertz / 1000;
  }
  return hardware;
}

}  // namespace

DeviceYear::Class DeviceYear::get() {
  static const Class year = categorizeByYear2016Method(thisDevice());
  return year;
}

DeviceYear::Class DeviceYear::categorizeByYear2016Method(const Hardware& hardware) {
  const auto [memory, cores, clock] = hardware;
  if (memory <= 0) return categorizeByYear2014Method(cores, clock);
  if (memory <= 768) return cores >= 2 ? Class::Y_2010 : Class::Y_2009;
  if (memory <= 1024) return clock <= 0 || clock >= 1600 || cores >= 3 ? Class::Y_2012 : Class::Y_2011;
  if (memory <= 1536) return clock <= 0 || clock >= 1800 ? Class::Y_2013 : Class::Y_2012;
  if (memory <= 2048) return Class::Y_2013;
  if (memory <= 3072) return Class::Y_2014;
  return clock <= 0 || memory > 4096 ? Class::Y_2016 : Class::Y_2015;
}

DeviceYear::Class DeviceYear::categorizeByYear2014Method(int cores, int clockSpeedMHz) {
  std::vector<Class> years;
  conditionallyAdd(years, getNumCoresYear(cores));
  conditionallyAdd(years, getClockSpeedYear(clockSpeedMHz));
  if (years.empty()) return Class::Unknown;
  std::sort(years.begin(), years.end());
  const int lower = static_cast<int>(years.front());
  const int upper = static_cast<int>(years.back());
  return static_cast<Class>(lower + (upper - lower) / 2);
}

DeviceYear::Class DeviceYear::getNumCoresYear(int cores) {
  if (cores <= 0) return Class::Unknown;
  return cores == 1 ? Class::Y_2008 : cores <= 3 ? Class::Y_2011 : Class::Y_2012;
}

DeviceYear::Class DeviceYear::getClockSpeedYear(int clockSpeedMHz) {
  if (clockSpeedMHz == 0) return Class::Unknown;
  if (clockSpeedMHz < 529) return Class::Y_2008;
  if (clockSpeedMHz < 621) return Class::Y_2009;
  if (clockSpeedMHz < 1021) return Class::Y_2010;
  if (clockSpeedMHz < 1221) return Class::Y_2011;
  if (clockSpeedMHz < 1521) return Class::Y_2012;
  return clockSpeedMHz <= 2020 ? Class::Y_2013 : Class::Y_2014;
}

void DeviceYear::conditionallyAdd(std::vector<Class>& list, Class year) {
  if (year != Class::Unknown) list.push_back(year);
}

}  // namespace NativeComm::util
