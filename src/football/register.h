#pragma once

/// Lets stored data name the records of this folder.
void registerFootballRecords();
