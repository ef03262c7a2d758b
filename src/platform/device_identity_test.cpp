#include "platform/device_identity.h"

#include <fstream>
#include <gtest/gtest.h>

namespace platform {
namespace {

class DeviceIdentityTest : public testing::Test {
 protected:
  DeviceIdentityTest() { std::filesystem::remove_all(folder); }
  const std::filesystem::path folder = std::filesystem::path{testing::TempDir()} / "device_identity_test";
};

TEST_F(DeviceIdentityTest, KeepsOneRandomIdForEachPlayer) {
  const std::string anna = LocalDeviceIdentity{folder / "anna"}.GetDeviceId();
  EXPECT_EQ(anna.size(), 16u);
  EXPECT_EQ(LocalDeviceIdentity{folder / "anna"}.GetDeviceId(), anna);
  EXPECT_NE(LocalDeviceIdentity{folder / "bert"}.GetDeviceId(), anna);
  using std::filesystem::perms;
  EXPECT_EQ(std::filesystem::status(folder / "anna" / "device_id").permissions(),
            perms::owner_read | perms::owner_write);
}

TEST_F(DeviceIdentityTest, AnEmptyFileIsReplacedAndAFolderThatCannotBeWrittenIsAnError) {
  std::filesystem::create_directories(folder);
  std::ofstream{folder / "device_id"};
  EXPECT_EQ(LocalDeviceIdentity{folder}.GetDeviceId().size(), 16u);
  EXPECT_ANY_THROW(LocalDeviceIdentity{folder / "device_id" / "below a file"}.GetDeviceId());
}

}  // namespace
}  // namespace platform
