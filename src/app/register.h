#pragma once

/// Lets stored data name every record of the game. Each family is listed where it lives; here they come together.
void registerAllRecords();
