// For reports on memory.
#pragma once

// How many packages are open; several of one name count once.
int CountOpenPackages();
