// How long the player's open tasks still last, from which the device makes its reminders.
#pragma once

class Account;
class Json;

// Adds the seconds to the hints of a reply; -1 where no such task is open.
void TellDeadlines(Account& account, Json& hints);
