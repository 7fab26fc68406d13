-- tool: shapes
-- A tree's coarser versions, and the tree as a file for other programs.
wait_for("SceneTest", 10)
run_for(4)
picture("tree.png")
for _, version in ipairs{"Force1", "Force2", "Force6"} do
  click("SceneTest/Levels/" .. version)
  run_for(0.5)
  picture(version .. ".png")
end
click("SceneTest/Levels/Default")
click("SceneTest/Save")
check(read("work/content/routes/route_orchard/Objects/oak.obj"):match("^mtllib design.mtl\ng oak\nv "), "the tree is saved")
