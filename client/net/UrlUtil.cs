using System.Globalization;
using System.Reflection;
using System.Text;

namespace Client;

/// The name of a record's field in a query.
[AttributeUsage(AttributeTargets.Field)]
public sealed class CustomFieldName(string fieldName) : Attribute
{
    public readonly string fieldName = fieldName;
}

public static class UrlUtil
{
    public static void ParseUrl(string url, out string host, out int port, out string pathAndQuery)
    {
        port = 80;
        if (url.StartsWith("http://", StringComparison.OrdinalIgnoreCase)) url = url[7..];
        else if (url.StartsWith("https://", StringComparison.OrdinalIgnoreCase)) (url, port) = (url[8..], 443);

        var slash = url.IndexOf('/');
        pathAndQuery = slash < 0 ? "/" : url[slash..];
        var server = (slash < 0 ? url : url[..slash]).Split(':');
        host = server[0];
        if (server.Length > 1) port = int.Parse(server[1], CultureInfo.InvariantCulture);
    }

    public static string GetRequestString(string domainName, Dictionary<string, string?> requestParams) =>
        domainName + "?" + string.Join('&', requestParams.Where(p => p.Value != null).Select(p => Pair(p.Key, p.Value)));

    public static string GetRequestString(string domainName, object dto) => domainName + "?" + ToUrlString(dto, new StringBuilder());

    /// The public fields as a query, those that a record adds to its base first. Records inside it are laid open, without a name of their own.
    public static string ToUrlString(object dto, StringBuilder sb)
    {
        var first = true;
        foreach (var field in XConvert.GetTypeFieldList(dto.GetType()).OrderBy(field => field.DeclaringType != dto.GetType()))
        {
            if (!first) sb.Append('&');
            first = false;
            var value = field.GetValue(dto);
            if (value is null or string || value.GetType().IsPrimitive) WriteValuePair(sb, field, value);
            else ToUrlString(value, sb);
        }
        return sb.ToString();
    }

    public static void WriteValuePair(StringBuilder sb, FieldInfo fieldInfo, object? value) =>
        sb.Append(Pair(fieldInfo.GetCustomAttribute<CustomFieldName>()?.fieldName ?? fieldInfo.Name, value));

    /// Whatever a value holds, it stays one value.
    static string Pair(string name, object? value) => name + "=" + Uri.EscapeDataString(Convert.ToString(value, CultureInfo.InvariantCulture) ?? "");
}
