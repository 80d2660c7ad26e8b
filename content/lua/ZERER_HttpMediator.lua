-- Hears the answers of the web service. What it does not claim, the client handles.

class "ZERER_HttpMediator"
