using System.Collections;

namespace Tests;

/// What the binding must carry, in one place. Scripts see these classes under `Tests`.
public class Shop
{
    public enum Kind { Bait, Rod = 5 }

    public const string Motto = "鱼";
    public const long Fortune = 9223372036854775807;
    public static int Opened;
    public static string Owner { get; set; } = "Li";

    public class Ware { public string name = ""; public int price; public Kind kind; }

    public int gold;
    public long bank;
    public float rate;
    public Kind kind;
    public Vector3 place;
    public Ware? best;
    public Action? onSale;
    public event Action<int>? Sold;
    public Func<int, float>? priceOf;
    public List<Ware> wares = [];
    public Dictionary<string, int> stock = [];
    public Dictionary<int, Ware> byId = [];
    public int[] prices = [3, 4, 5];
    public object? anything;

    public Shop() { }
    public Shop(int gold) => this.gold = gold;

    public string Title { get; set; } = "shop";
    public int Twice => gold * 2;

    public int Add(int a, int b) => a + b;
    public int WhatAVeryLongNameForSuchASmallFunctionThisIs() => 1;
    public bool TryFind(string name, out int price, out string note) { price = 7; note = name + "!"; return true; }
    public void Grow(ref int size) => size++;
    public string Greet(string who, string how = "Hello", int times = 1) => string.Join(" ", Enumerable.Repeat(how, times)) + " " + who;
    public int Sum(params int[] all) => all.Sum();
    public int CountAll(string first, params object?[] rest) => rest.Length;
    public void Sell(int n) { Sold?.Invoke(n); onSale?.Invoke(); }
    public byte[] Mirror(byte[] bytes) => [.. bytes.Reverse()];
    public void Fail() => throw new InvalidOperationException("sold out");
    public T Make<T>() where T : new() => new();
    public string KindOf(object? x) => x?.GetType().Name ?? "none";
    public int Total(List<int> all) => all.Sum();
    public Kind Next(Kind k) => k == Kind.Bait ? Kind.Rod : Kind.Bait;
    public IEnumerator? routine;
    public void Begin(IEnumerator r) => routine = r;
    public TaskCompletionSource<int> catching = new();
    public Task<int> Catch() => catching.Task;
    private string Secret() => "secret";

    public string Pick(int x) => "int";
    public string Pick(long x) => "long";
    public string Pick(float x) => "float";
    public string Pick(string x) => "string";
    public string Pick(Ware? x) => "ware";
    public string Pick(int x, int y) => "int int";
    public string Pick(Action x) => "function";
    public string Pick(Shop x) => "shop";
    public string Pick(Type x) => "class";
}

public sealed class Crab : EngineObject
{
    public int legs = 10;
    public void Die() => MarkDestroyed();
}

[NotForScripts]
public static class Hidden { public static int Value = 1; }
