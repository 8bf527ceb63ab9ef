-- The language of texts and pictures.
local MultiLanguage = {}
function MultiLanguage:CSGetUsedLanguageKey() return "en" end
return MultiLanguage
