Console.WriteLine("Vendral");
