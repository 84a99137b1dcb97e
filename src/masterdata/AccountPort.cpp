#include "masterdata/AccountPort.h"

#include "engine/Singleton.h"

AccountPort& AccountPort::Current() { return Singleton<AccountPort>(); }
