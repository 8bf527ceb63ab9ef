#pragma once

/// Lets behaviour trees use their nodes and leaves. Each table of leaves is listed here.
void registerTreeNodes();
