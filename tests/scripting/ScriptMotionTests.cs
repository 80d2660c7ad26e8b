namespace Tests;

public sealed class ScriptMotionTests
{
    [Fact]
    public void A_timeline_calls_Lua_functions_with_their_arguments()
    {
        using var w = new ScriptWorld(("Show", """
            class "Show"
            said = ""
            function Show:boom(n, loud, who) said = said .. (self.__className or "?") .. n .. tostring(loud) .. who .. " " end
            function Show:bad() error("x") end
            function Show.plain(n) said = said .. math.type(n) .. " " end
            """));
        var o = w.Bound("Show", "show");
        static ParameterStruct P(string text, ScriptParameterType type) => new() { parameterStr = text, parameterType = type };
        var reaction = new ScriptEvent();
        reaction.AddListener(new(o, "bad", [], true));
        reaction.AddListener(new(o, "boom", [P("3.5", ScriptParameterType.LuaInt)], true));
        reaction.AddListener(new(new GameObject("later"), "f", [], true));         // has no table yet: stays
        reaction.AddListener(new(o, "nowhere", [], true));
        reaction.AddListener(new(o, "boom", [P("3", ScriptParameterType.LuaInt), P("TRUE", ScriptParameterType.LuaBoolean), P("你", ScriptParameterType.LuaString)], true));
        reaction.AddListener(new(o, "plain", [P("9007199254740993", ScriptParameterType.LuaLong)], false));
        var receiver = o.AddComponent<ScriptEventReceiver>();
        receiver.AddReaction("boom", reaction, true, false);
        Assert.Throws<ArgumentException>(() => receiver.AddReaction("boom", reaction, true, false));

        var timeline = new Timeline();
        var track = new ScriptEventTrack { name = "events" };
        foreach (var (name, time) in new[] { ("boom", .1), ("", .12), ("other", .14), ("boom", .2) }) track.markers.Add(new ScriptEventEmitter { eventName = name, time = time });
        timeline.tracks.Add(track);
        o.AddComponent<Director>(d => { d.timeline = timeline; d.playOnEnable = false; }).Bind("events", receiver);
        o.GetComponent<Director>()!.Play();
        w.Run(.5);
        Assert.Equal("Show3true你 integer Show3true你 integer ", w.Eval("said"));
        Assert.Equal(3, reaction.calls.Count);
        Assert.Contains(w.Said, s => s.Contains("解析参数时异常！参数类型为：LuaInt，参数字符串为：3.5，参数索引为：0"));
        Assert.Contains(w.Said, s => s.Contains("ScriptEvent寻找方法没找到，方法名：nowhere找的对象为：show"));
        Assert.Equal(7, (int)new ScriptEventEmitter { retroactive = true, emitOnce = true }.Flags);
    }

    [Fact]
    public void Scripts_tween_and_hear_of_the_end()
    {
        using var w = new ScriptWorld();
        var o = new GameObject("o");
        w.Lua.LuaEnv.Globals.Set("o", o);
        w.Lua.LuaEnv.Run("""
            said = ""
            local T = Client.ScriptTweenTools
            T.DOLocalMove(o, Engine.Vector3(1, 2, 3), 0.2, function(target, param) said = said .. target.Name .. param end, " done ")
            T.Tof(0, 10, 0.3, function(v, over) last, ended = v, over end, Engine.Ease.Linear)
            local s = T.CreateSequence(function(obj, param) said = said .. obj .. param end, "!", "sequence")
            T.SeAppendTw(s, T.DOScale(o, Engine.Vector3(2, 2, 2), 0.4, nil, nil, Engine.Ease.Linear, 1, Engine.LoopKind.Restart, true))
            """, "test");
        w.Run(.1);
        Assert.Equal(0, w.Eval("ended"));
        w.Run(.5);
        Assert.Equal((new Vector3(1, 2, 3), new Vector3(2)), (o.transform.LocalPosition, o.transform.LocalScale));
        Assert.Equal("o done sequence!", w.Eval("said"));
        Assert.Equal(true, w.Eval("last == 10 and ended == 1"));
        Assert.Empty(w.Complaints);
        Assert.Null(ScriptTweenTools.CreateAnimationCurve(3, [0, 1], [0, 1, 2]));
        Assert.Equal(.5f, ScriptTweenTools.CreateAnimationCurve(2, [0, 1], [0, 1], [1, 1], [1, 1])!.Evaluate(.5f), 3);
    }

    [Fact]
    public void A_parabola_ends_half_as_far_again_and_a_new_play_completes_the_old_one()
    {
        using var w = new ScriptWorld();
        var o = new GameObject("o");
        w.Lua.LuaEnv.Globals.Set("o", o);
        w.Lua.LuaEnv.Run("""
            ends = 0
            curve = Client.ScriptTweenTools.DOCurve(o, Engine.Vector3(0, 0, 0), Engine.Vector3(0, -4, 0), Engine.Vector3(), Engine.Vector3(2, 6, 0), 0.2, 4, 1,
              function(go, param) ends = ends + 1 end)
            """, "test");
        w.Run(.1);
        Assert.NotEqual(Vector3.Zero, o.transform.Position);
        w.Eval("curve:play()");
        Assert.Equal((1, Vector3.Zero), (w.Eval("ends"), o.transform.Position));
        w.Run(.3);
        Assert.Equal(2, w.Eval("ends"));
        Assert.True(Vector3.Distance(new Vector3(3, 0, 0), o.transform.Position) < 1e-4, o.transform.Position.ToString());
    }
}
