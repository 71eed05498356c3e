-- Components found by the names of their classes.

local panel, inner = SceneObject.New("Panel"), SceneObject.New("Inner")
inner.Transform:SetParent(panel.Transform)
local label, sprite = inner:AddComponent("Label"), panel:AddComponent("Sprite")

assert(LuaHelper.GetComponent(panel, "Label") == nil)
assert(LuaHelper.GetComponent(nil, "Label") == nil)
assert(LuaHelper.GetComponentInChildren(panel, "Label") == label)
assert(LuaHelper.GetComponentInChildren(panel, "NoSuchClass") == nil)
local widgets = LuaHelper.GetComponentsInChildren(panel, "Widget")
assert(widgets.Length == 2 and widgets[0] == sprite and widgets[1] == label)
assert(LuaHelper.GetComponentsInChildren(panel, "NoSuchClass") == nil)
assert(LuaHelper.GetAllChild(panel)[0] == inner.Transform)
inner.Active = false
assert(LuaHelper.GetComponentInChildren(panel, "Label") == nil)
assert(LuaHelper.GetComponentInChildren(inner, "Label") == label)
