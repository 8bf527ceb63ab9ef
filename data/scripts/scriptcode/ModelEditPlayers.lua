-- Whose figures one looks at with `--boot ModelEdit`.
local ModelEditPlayers = {}
function ModelEditPlayers:LoadModelEdit() self.team = ConfigReader.ReadCSV("lobby/t_ai_team_config")[1] end
return ModelEditPlayers
