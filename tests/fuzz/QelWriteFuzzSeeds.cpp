#include <fstream>
#include <iostream>
#include <string>

#include "fuzz/QelFuzzSeeds.h"
#include "platform/framework/QelRecordLayout.h"

// Writes the image of every seed, in the first and the current stream version, into a directory.
int main(int count, char** arguments) {
  if (count != 2) {
    std::cerr << "usage: fuzz_seeds directory\n";
    return 2;
  }
  QelDeclareFuzzTypes();
  for (const QelFuzzSeed& seed : QelGetFuzzSeeds()) {
    QelStreamTestModel model;
    seed.fill(model);
    for (const int version : {seed.firstVersion, QelCurrentStreamVersion}) {
      const std::vector<unsigned char> image = model.Save(version);
      const std::string path = std::string(arguments[1]) + "/" + seed.name + "-" + std::to_string(version);
      std::ofstream(path, std::ios::binary)
          .write(reinterpret_cast<const char*>(image.data()), static_cast<std::streamsize>(image.size()));
    }
  }
}
