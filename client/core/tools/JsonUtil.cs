using System.Reflection;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Client;

public interface IJsonParser
{
    string SerializeObject(object? obj);
    T? DeserializeObject<T>(string json);
}

public static class JsonUtil
{
    public static IJsonParser parser { get; private set; } = new JsonParser_NewtonJson();

    public static void SetJsonParser(IJsonParser? parser) => JsonUtil.parser = parser ?? JsonUtil.parser;

    public static string SerializeObject(object? obj) => parser.SerializeObject(obj);
    public static T? DeserializeObject<T>(string json) => parser.DeserializeObject<T>(json);

    [ResetStatics] static void Reset() => parser = new JsonParser_NewtonJson();

    internal static JsonSerializerOptions Options(Action<JsonTypeInfo>? shape = null)
    {
        var types = new DefaultJsonTypeInfoResolver();
        if (shape is not null) types.Modifiers.Add(shape);
        return new()
        {
            IncludeFields = true,
            PropertyNameCaseInsensitive = true,
            AllowTrailingCommas = true,
            ReadCommentHandling = JsonCommentHandling.Skip,
            NumberHandling = JsonNumberHandling.AllowReadingFromString | JsonNumberHandling.AllowNamedFloatingPointLiterals,
            Converters = { new AnyText() },
            Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,      // Chinese stays readable; none of this goes into a web page
            TypeInfoResolver = types,
        };
    }
}

/// Servers also write numbers where a text is wanted.
sealed class AnyText : JsonConverter<string>
{
    public override string? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.TokenType switch
    {
        JsonTokenType.String => reader.GetString(),
        JsonTokenType.Number or JsonTokenType.True or JsonTokenType.False => Encoding.UTF8.GetString(reader.ValueSpan),
        _ => throw new JsonException(),
    };

    public override void Write(Utf8JsonWriter writer, string value, JsonSerializerOptions options) => writer.WriteStringValue(value);
}

/// Public fields and properties.
public sealed class JsonParser_NewtonJson : IJsonParser
{
    static readonly JsonSerializerOptions options = JsonUtil.Options();

    public string SerializeObject(object? obj) => JsonSerializer.Serialize(obj, options);
    public T? DeserializeObject<T>(string json) => JsonSerializer.Deserialize<T>(json, options);
}

/// Plain records: public fields alone.
public sealed class JsonParser_JsonUtility : IJsonParser
{
    static readonly JsonSerializerOptions options = JsonUtil.Options(type =>
    {
        if (type.Kind != JsonTypeInfoKind.Object) return;
        for (var i = type.Properties.Count - 1; i >= 0; i--)
            if (type.Properties[i].AttributeProvider is PropertyInfo) type.Properties.RemoveAt(i);
    });

    public string SerializeObject(object? obj) => JsonSerializer.Serialize(obj, options);
    public T? DeserializeObject<T>(string json) => JsonSerializer.Deserialize<T>(json, options);
}
