#pragma once

/// What scripts can do with buttons, with what fingers move, and with text fields, beside their fields.
void offerWidgetsToScripts();
