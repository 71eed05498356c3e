-- The files that tell what happens in the course of the figures' clips.
Configs = Configs or {}
Configs.Animation = {Init = {}}

function Configs.Animation.Init.Init()
    local manager = CAnimatorExtendManage.Instance
    manager:SetFilePath("AllPrefabs/Animation/")
    manager:AddExtension("Figures")
end
