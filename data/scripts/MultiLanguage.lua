-- The language of texts and pictures. The sample's templates are written in English, and stay so.
local MultiLanguage = {}
function MultiLanguage:CSGetUsedLanguageKey() return "en" end
function MultiLanguage:CSGetUsedFontName() return "" end
function MultiLanguage:translate(text) return text end
function MultiLanguage:translateServerCfg(text) return text end
function MultiLanguage:vlSetSdkLanguage() end
function MultiLanguage:isZHCN() return false end
return MultiLanguage
