/*
 * Puts the engine's types through short Lua scripts and compares what each script says with an
 * expected text. CheckScripts takes pairs of a script and its words, where tabs separate the
 * values of one print and "; " separates prints from each other and from an error that ends the
 * script. Two rules run through the cases: values such as vectors are copies, so changing a part
 * of one that was read leaves its owner alone, and a nil where a value is needed is reported under
 * the argument's name.
 */
#include "scripting/ScriptWorld.h"

TEST(Scripting, ScriptsCompute)
{
    // In the matrix case, forward is scaled to (0, 0, 2), turned to (2, 0, 0) and moved by (1, 2,
    // 3), giving (3, 2, 3); MultiplyVector leaves out the move. Matrix4x4() and Quaternion() are
    // all zeros, not the identity. Setting b.center.x changes only a copy, so the box still ends
    // at 1, and (3, 1, 1) lies 2 away, squared 4. The extra parentheses around IntersectRay keep
    // just the first of its results.
    CheckScripts({
        {"print(Vector2() == Vector2.zero, Quaternion().w, Quaternion.identity.w, "
         "Vector2.Distance(Vector2(3, 4), Vector2()))",
         "true\t0\t1\t5"},
        {"Vector2.Distance(nil, nil)", "argument 'a' is nil"},
        {"local v = Vector3() print(Quaternion.AngleAxis(90, Vector3.up):ToAngleAxis(0, v) > 89.9, v)",
         "true\t(0.0, 1.0, 0.0)"},
        {"print(Quaternion.SlerpUnclamped(Quaternion.identity, Quaternion.Euler(0, 40, 0), 2).eulerAngles)",
         "(0.0, 80.0, 0.0)"},
        {"print(Plane(Vector3.up, Vector3.up):Raycast(Ray(Vector3(0, 5, 0), Vector3.down)))", "true\t4"},
        {"print(Plane():GetSide(Vector3.up), Plane(Vector3.up, 0):SameSide(Vector3.up, Vector3.down))",
         "false\tfalse"},
        {"local m = Matrix4x4.TRS(Vector3(1, 2, 3), Quaternion.Euler(0, 90, 0), Vector3.one * 2) "
         "print((m.inverse * m).isIdentity, m:MultiplyPoint3x4(Vector3.forward), "
         "m:MultiplyVector(Vector3.up), Matrix4x4().determinant, Matrix4x4.identity.determinant, m.m03)",
         "true\t(3.0, 2.0, 3.0)\t(0.0, 2.0, 0.0)\t0\t1\t1"},
        {"Matrix4x4():GetRow(4)", "a matrix has no row or column 4"},
        {"local b = Bounds(Vector3(), Vector3.one * 2) b.center.x = 7 print(b.min, b.extents, b.center, "
         "b:Contains(Vector3.one), b:SqrDistance(Vector3(3, 1, 1)), (b:IntersectRay(Ray(Vector3(), "
         "Vector3.up))))",
         "(-1.0, -1.0, -1.0)\t(1.0, 1.0, 1.0)\t(0.0, 0.0, 0.0)\ttrue\t4\ttrue"},
        {"Bounds(Vector3.up)", "argument 'size' is nil"},
        {"print(Mathf.Round(0.5), Mathf.Round(1.5), Mathf.Round(-1.5), Mathf.Clamp(5, 0, 3), "
         "Mathf.Clamp01(-1), Mathf.DeltaAngle(350, 10), Mathf.Repeat(7, 3), Mathf.PingPong(4, 3), "
         "Mathf.InverseLerp(0, 10, 15), Mathf.Max({3, 9, 4}), Mathf.Min(2, 1), "
         "Mathf.HalfToFloat(Mathf.FloatToHalf(0.5)), Mathf.ClosestPowerOfTwo(9))",
         "0\t2\t-2\t3\t0\t20\t1\t2\t1\t9\t1\t0.5\t8"},
        {"local x, v = Mathf.SmoothDamp(0, 10, 0, 1, 100, 0.1) print(x > 0, v > 0)", "true\ttrue"},
        {"print(MathUtils.Damp(0, 10, 0.5, 1), MathUtils.Damp(0, 10, 0.5, 0), "
         "MathUtils.LineSegmentVsPointClosestT(Vector3(), Vector3.up, Vector3.up * 3), "
         "MathUtils.LineVsPointClosestT(Vector3(), Vector3.up, Vector3.up * 3))",
         "5\t0\t1\t3"},
        {"local x = Random.Range(1, 3) print(x == 1 or x == 2, Random.ColorHSV(0, 1).a, "
         "Random.insideUnitSphere.magnitude <= 1)",
         "true\t1\ttrue"},
    });
}

// Objects keep their identity here, unlike values: a transform or material fetched twice is the
// same one, while Material(other) makes a separate copy whose colour can change alone. Material
// properties answer to a name and to its hash alike, whichever was used to set them. The arm at
// (1, 0, 0) is turned by 90 degrees, so moving it 2 along its own forward axis takes it along x to
// (3, 0, 0). A transform can't become its own parent.
TEST(Scripting, ScriptsBuildAScene)
{
    // Lua tables start at 1, but triangles and line positions count from 0, so in a mesh of three
    // vertices the index 3 is refused. Reading m.vertices yields a copy, and v[1].x = 9 doesn't
    // reach the mesh. Sound data requested with a size of 0 or -5 still has 64 entries, and both
    // getters hand out the same table. A failed assignment of nil leaves the fog colour red. From
    // z = -10 the camera sees the origin at the centre, 10 away.
    CheckScripts({
        {"local made = GameObject('Own', { SkinnedMeshRenderer }) local own, cube = "
         "made:GetComponent(SkinnedMeshRenderer), GameObject.CreatePrimitive(PrimitiveType.Cube) "
         "own.sharedMesh = Mesh() print(own.sharedMesh ~= nil, cube:GetComponent(SkinnedMeshRenderer))",
         "true\tnil"},
        {"local bank = SoundBank() bank.clips = {} print(#bank.clips)", "0"},
        {"local m = Material(GameObject.CreatePrimitive(PrimitiveType.Cube):GetComponent(Renderer).material) "
         "m:SetMatrix('_Own', Matrix4x4.identity) m:SetFloat(Animator.StringToHash('_Far'), 3) "
         "print(m:GetMatrix(Animator.StringToHash('_Own')).isIdentity, m:GetFloat('_Far'))",
         "true\t3"},
        {"local t = GameObject('Arm').transform t.position = Vector3(1, 0, 0) t:Rotate(0, 90, 0) "
         "t:Translate(0, 0, 2) print(t.position, t.parent, t.localToWorldMatrix.m03, rawequal(t, "
         "t.gameObject.transform))",
         "(3.0, 0.0, 0.0)\tnil\t3\ttrue"},
        {"local a, b = GameObject('A').transform, GameObject('B').transform b.parent = a b.localPosition = "
         "Vector3.up print(a.childCount, b.parent == a, a:GetChild(0) == b, a:Find('B') == b, "
         "b:IsChildOf(a)) b.parent = nil print(b.parent, a.childCount) a.parent = a",
         "1\ttrue\ttrue\ttrue\ttrue; nil\t0; An exception occured in a wrapper function: A can't become its "
         "own child"},
        {"local o = GameObject.CreatePrimitive(PrimitiveType.Cube) local r = o:GetComponent(Renderer) "
         "print(r == o:GetComponent(MeshRenderer), r.material == r.material, r.lightmapIndex, "
         "o:GetComponent(Camera)) r.material.color = Color.red r.lightmapIndex = 7 local copy = "
         "Material(r.material) copy.color = Color.blue print(r.sharedMaterial.color == Color.red, "
         "r.lightmapIndex, r.material:GetColor('_Color') == "
         "r.material:GetColor(Animator.StringToHash('_Color')))",
         "true\ttrue\t-1\tnil; true\t7\ttrue"},
        {"local m = Mesh() print(m.vertexCount, #m.vertices) m.vertices = {Vector3(), Vector3.up, "
         "Vector3.right} m.triangles = {0, 1, 2} m:RecalculateNormals() local v = m.vertices v[1].x = 9 "
         "print(m.vertices[1].x, m.normals[1], m.bounds.size) m.triangles = {0, 1, 3}",
         "0\t0; 0\t(0.0, 0.0, -1.0)\t(1.0, 1.0, 0.0); a triangle names vertex 3, and there are 3"},
        {"local l = GameObject('Line', {LineRenderer}):GetComponent(LineRenderer) l:SetPositions({Vector3(), "
         "Vector3.up}) l:SetPosition(0, Vector3.down) print(l.positionCount, l:GetPosition(0)) "
         "l:SetPosition(0, nil)",
         "2\t(0.0, -1.0, 0.0); argument 'position' is nil"},
        {"print(pcall(function() return Camera().fieldOfView end)) print(Renderer() == Renderer(), Texture() "
         "== nil)",
         "false\t"},
        {"RenderSettings.fogColor = Color.red pcall(function() RenderSettings.fogColor = nil end) "
         "print(RenderSettings.fogColor == Color.red) RenderSettings().fogColor = 5",
         "true; RenderSettings.fogColor doesn't exist"},
        {"local c = GameObject('Eye', {Camera}):GetComponent(Camera) c.transform.position = Vector3(0, 0, "
         "-10) print(c:WorldToViewportPoint(Vector3()), "
         "c:ScreenToWorldPoint(c:WorldToScreenPoint(Vector3.one))) c.backgroundColor = nil",
         "(0.5, 0.5, 10.0)\t(1.0, 1.0, 1.0); argument 'value' is nil"},
        {"local s = GameObject('Radio', {AudioSource}):GetComponent(AudioSource) s.clip = nil s:Play() "
         "s:SetOutputAudioMixer(AudioMixer.PlayerVehicleInterior) print(#s:GetSpectrumData(0), "
         "#s:GetOutputData(-5), s.isPlaying, s:GetOutputData(0) == s:GetSpectrumData(1))",
         "64\t64\tfalse\ttrue"},
    });
}

// The physics cases set up their bodies at heights of their own (200, 50 and 80), out of each
// other's way. The sweep must return its two hits with the nearer first. The cube at height 50 is
// hit on its top face, at 50.5. A ray that misses also empties the RaycastHit handed to it, so no
// collider or distance is left from the hit before.
TEST(Scripting, ScriptsAskTheWorld)
{
    // The ball's velocity is 5 + 2 = 7: the 9 went into a copy, and VelocityChange ignores mass. A
    // mass of -5 doesn't stick. At half time scale the fixed step shrinks to 1/120, and the script
    // then sets the scale back to 1, as it applies to everything. 0/0 is not a number, and
    // Vector3.up / 0 contains such parts, so both are refused before they can spread into time or
    // positions.
    CheckScripts({
        {"local body = GameObject('Body', { Rigidbody, BoxCollider }):GetComponent(Rigidbody) "
         "body.isKinematic = true body.transform.position = Vector3(0, 200, 0) for metres = 5, 10, 5 do "
         "GameObject.CreatePrimitive(PrimitiveType.Cube).transform.position = Vector3(0, 200 - metres, 0) "
         "end "
         "local hits = body:SweepTestAll(Vector3.down, 20) print(#hits, hits[1].distance < hits[2].distance)",
         "2\ttrue"},
        {"GameObject('Off', { Camera }):GetComponent(Camera).enabled = false for _, camera in "
         "ipairs(Camera.allCameras) do print(camera.enabled) end",
         ""},
        {"print(ann:GetHumanoidTransformAnimated(HumanBodyBones.Neck), "
         "ann:GetHumanoidTransformRagdoll(HumanBodyBones.Neck))",
         "nil\tnil"},
        {"local box = GameObject.CreatePrimitive(PrimitiveType.Cube) box.transform.position = Vector3(0, 50, "
         "0) local c = box:GetComponent(Collider) local h = RaycastHit() print(c:Raycast(Ray(Vector3(0, 60, "
         "0), Vector3.down), h, 100), h.point, h.collider == c, c.attachedRigidbody) "
         "print(c:Raycast(Ray(Vector3(0, 60, 0), Vector3.up), h, 100), h.collider, h.distance) "
         "print(Physics.Raycast(Ray(Vector3(0, 60, 0), Vector3.down), 100, RaycastTarget.Opaque).transform "
         "== box.transform, Physics.Raycast(Ray(Vector3(0, 60, 0), Vector3.up), 100, 1), "
         "#Physics.OverlapSphere(Vector3(0, 50, 0), 1, RaycastTarget.Default)) c:Raycast(nil, nil, 1)",
         "true\t(0.0, 50.5, 0.0)\ttrue\tnil; false\tnil\t0; true\tnil\t1; argument 'ray' is nil"},
        {"local o = GameObject('Ball', {SphereCollider, Rigidbody}) o.transform.position = Vector3(0, 80, 0) "
         "local b = o:GetComponent(Rigidbody) b.velocity = Vector3(0, 5, 0) b.velocity.y = 9 b:AddForce(0, "
         "2, 0, ForceMode.VelocityChange) b.constraints = RigidbodyConstraints.FreezeRotation "
         "print(b.velocity, b.freezeRotation, b.mass) b.mass = -5 print(b.mass > 0) "
         "b:SweepTest(Vector3.down, nil)",
         "(0.0, 7.0, 0.0)\ttrue\t1; true; argument 'hitInfo' is nil"},
        {"print(Water.GetWaterDepth(Vector3(0, 500, 0)), #Pathfinding.FindNodes(Vector3(), 0))", "-1\t0"},
        {"Debug.DrawLine(Vector3(), Vector3(), nil)", "argument 'color' is nil"},
        {"Time.timeScale = 0.5 print(Time.fixedDeltaTime * 120) Time.timeScale = 1", "1"},
        {"print(pcall(function() Time.timeScale = 0/0 end))", "false\targument 'value' contains something"},
        {"ann.transform.position = Vector3.up / 0",
         "argument 'value' contains something that is not a number"},
        {"print(WaitForSeconds(0.5).seconds, WaitForSeconds(1) == WaitForSeconds(1))", "0.5\tfalse"},
        {"local d = DamageInfo() d.healthDamage = 50 print(d.point, d, "
         "DamageInfo.EvaluateLastExplosionDamage("
         "Vector3(), true).healthDamage) d.point = nil",
         "(0.0, 0.0, 0.0)\tLua.Wrapper.WDamageInfo\t0; argument 'value' is nil"},
    });
}
