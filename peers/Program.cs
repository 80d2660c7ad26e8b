Console.WriteLine("no peers yet");
