namespace Tests;

public sealed class LuaHelperTests
{
    [Theory]
    [InlineData("LuaUtil.GoldToString(1234567, 3)", "1,234,567")]
    [InlineData("LuaUtil.GoldToString(1234567, 0)", "123，4567")]
    [InlineData("LuaUtil.GoldToString(1234, 0)", "1234")]
    [InlineData("LuaUtil.GetGoldNumString(-1234, ',')", "-,1234")]
    [InlineData("LuaUtil.GetFileLength('')", 0)]
    [InlineData("LuaBitwiseOperationHelper.NumberShiftRight(-8, 1)", -4)]
    [InlineData("LuaBitwiseOperationHelper.NumberShiftLeft(1, 33)", 2)]
    [InlineData("LuaBitwiseOperationHelper.Int32SetBit(0, 31)", int.MinValue)]
    [InlineData("LuaBitwiseOperationHelper.Int32TestBit(8, 3)", true)]
    [InlineData("LuaCSharpEnumUtil.EnumToInt32(Client.LuaCSharpEnumUtil.Int32ToEnum(Client.LevelStartor.EDomain, 3))", 3)]
    [InlineData("LuaCSharpEnumUtil.EnumToStr(Client.LuaCSharpEnumUtil.Int32ToEnum(Client.LevelStartor.EDomain, 2))", "Battle")]
    [InlineData("LuaCSharpEnumUtil.EnumToStr(Client.LuaCSharpEnumUtil.Int32ToEnum(Client.LevelStartor.EDomain, 99))", "99")]
    [InlineData("LuaCSharpEnumUtil.EnumToInt32(Client.LevelStartor.EDomain.Battle)", 2)]
    [InlineData("LuaCSharpEnumUtil.EnumToInt32('x')", -1)]
    public void Scripts_get(string call, object expected)
    {
        using var w = new ScriptWorld();
        Assert.Equal(expected, w.Eval("Client." + call));
    }

    [Fact]
    public void Transforms_are_set_in_one_call()
    {
        using var w = new ScriptWorld();
        var o = new GameObject("o", null, new RectTransform());
        w.Lua.LuaEnv.Globals.Set("t", o.transform);
        w.Lua.LuaEnv.Run("""
            local u = Client.LuaUtil
            u.SetLocalScale(t, 2) u.SetPosition(t, 1, 2, 3) u.SetRotation(t, 0, 90, 0) u.SetAnchoredPos(t, 5, 6) u.SetAnchoredPosY(t, 7)
            u.SetLocalScale(nil, 2) u.SetTextColor(u.GetGraphic(t), 1, 1, 1, 1)
            """, "test");
        Assert.Equal((new Vector3(2), new Vector2(5, 7)), (o.transform.LocalScale, ((RectTransform)o.transform).anchoredPosition));
        Assert.Equal(1, o.transform.Forward.X, 4);
    }

    [Fact]
    public void Scripts_delete_only_the_games_own_files()
    {
        using var w = new ScriptWorld();
        var folder = Directory.CreateTempSubdirectory().FullName;
        try
        {
            Folders.Persistent = Path.Combine(folder, "own");
            var (own, old, foreign) = (Path.Combine(Folders.Persistent, "a"), Path.Combine(Folders.Persistent, "b"), Path.Combine(folder, "own2"));
            foreach (var file in new[] { own, old, foreign }) File.WriteAllText(file, "x");
            File.SetLastWriteTime(old, DateTime.Now.AddDays(-1));
            void Remove(string call, string path) => w.Lua.LuaEnv.Load($"Client.LuaUtil.{call}(...)", "test").Call(path);
            Remove("RemoveFileToday", own);
            Remove("RemoveFileToday", old);
            Assert.Equal((true, false), (File.Exists(own), File.Exists(old)));
            Remove("RemoveFile", own);
            Assert.False(File.Exists(own));
            foreach (var path in new[] { foreign, Path.Combine(Folders.Persistent, "../own2") })
                Assert.Contains("outside", Assert.Throws<LuaException>(() => Remove("RemoveFile", path)).Text);
            Assert.True(File.Exists(foreign));
        }
        finally
        {
            Folders.Reset();
            Directory.Delete(folder, true);
        }
    }

    [Theory]
    [InlineData("Client.IOUtil.ReadFile('/etc/hostname')")]
    [InlineData("Client.IOUtil.WriteFile('/tmp/x', 'x', false)")]
    [InlineData("Client.IOUtil.WriteFile(Client.Util.path():sub(8) .. 'x', 'x', false)")]
    [InlineData("Client.HttpUtil.Get('file:///etc/hostname', print)")]
    [InlineData("Client.ZipUtil.UnZipFile('a.zip', '/tmp', nil, false)")]
    [InlineData("Client.IOUtil.CopyDirectory('.', '..')")]
    public void Scripts_reach_no_other_files(string call)
    {
        using var w = new ScriptWorld();
        Assert.Contains("outside", Assert.Throws<LuaException>(() => w.Eval(call)).Text);
    }

    [Theory]
    [InlineData("Client.Util.StartProcess")]
    [InlineData("Client.LuaManager.Source")]
    [InlineData("Client.LuaManager.Need().LuaEnv")]
    [InlineData("Engine.ScriptClass")]
    [InlineData("Engine.LuaEnvironment")]
    [InlineData("Engine.Folders")]
    [InlineData("Engine.WebRequest")]
    [InlineData("Engine.LooseAssets")]
    [InlineData("Engine.GlGpu")]
    [InlineData("Client.LevelStartor.GetType")]
    [InlineData("System")]
    public void Scripts_see_nothing_of(string name)
    {
        using var w = new ScriptWorld();
        Assert.Null(w.Eval(name));
    }

    [Fact]
    public void A_text_becomes_a_code_of_the_wanted_size()
    {
        var code = LuaQRCodeUtil.GetQRCodeTextureFromStr(200, 220, "https://example.com/支付?id=1")!;
        var picture = new Picture(200, 220, code.Pixels.ToArray());
        var dark = (from y in Enumerable.Range(0, 220) from x in Enumerable.Range(0, 200) where picture[x, y].r == 0 select (x, y)).ToList();
        var (left, right, bottom, top) = (dark.Min(p => p.x), dark.Max(p => p.x), dark.Min(p => p.y), dark.Max(p => p.y));
        Assert.Equal(right - left, top - bottom);
        Assert.InRange(left, 15, 40);
        // Three of the corners carry a square of 7 modules; the lower right one has none.
        Assert.Equal((0, 0, 0), (picture[left, bottom].r, picture[left, top].r, picture[right, top].r));
        Assert.Null(LuaQRCodeUtil.GetQRCodeTextureFromStr(10, 10, "x"));
        Assert.Null(LuaQRCodeUtil.GetQRCodeTextureFromStr(200, 200, new string('x', 5000)));
    }
}
