// The avatar's, as accounts and the names of its pictures know it.
#pragma once

enum class Gender { FEMALE = 0, MALE = 1 };
