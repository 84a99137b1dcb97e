// A client that has set up its tables from what the packer made of the content.
#pragma once

#include "core/ArchiveDigest.h"
#include "core/CoreTest.h"
#include "masterdata/MasterDataManager.h"

class ContentTables : public CoreTest {
 protected:
  void SetUp() override {
    AskForDigestsAt(server_);
    StartRoutine(LocalDatabase::InitialDownload(server_.Address() + "table/clientData.zip"));
    ASSERT_TRUE(RunUntil(LocalDatabase::IsInitialFinish));
    RoutineHandle setup = StartRoutine(MasterDataManager::instance().Setup());
    ASSERT_TRUE(RunUntil([&] { return !setup.IsRunning(); }));
    ASSERT_TRUE(MasterDataManager::instance().IsSetup());
  }

  LocalServer server_;
};
