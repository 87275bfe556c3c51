#pragma once

#include <vector>

namespace NativeComm::util {

// Estimates from memory, cores and clock speed how old, and so how capable, the device is.
class DeviceYear {
 public:
  enum class Class { Unknown = 0, Y_2008, Y_2009, Y_2010, Y_2011, Y_2012, Y_2013, Y_2014, Y_2015, Y_2016 };

  static Class get();  // of this device; found out once

  struct Hardware {  // 0: unknown
    int memoryMB = 0;
    int cores = 0;
    int clockSpeedMHz = 0;
  };
  static Class categorizeByYear2016Method(const Hardware& hardware);
  static Class categorizeByYear2014Method(int cores, int clockSpeedMHz);

 private:
  static Class getNumCoresYear(int cores);
  static Class getClockSpeedYear(int clockSpeedMHz);
  static void conditionallyAdd(std::vector<Class>& list, Class year);
};

}  // namespace NativeComm::util
