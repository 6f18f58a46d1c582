$log = 'Microsoft-Windows-CodeIntegrity/Operational'
Get-WinEvent -LogName $log -FilterXPath $query -MaxEvents 200 -ErrorAction SilentlyContinue | ForEach-Object { $_.ToXml() }
