$special = { [Environment]::GetFolderPath($args[0]) }
$windows = & $special 36
$folder = [IO.Path]::GetFullPath($target).TrimEnd('\')
if (![IO.Directory]::Exists($folder) -or $folder.Length -le 3 -or
"$folder\".StartsWith("$windows\", 5) -or
(35, 38, 42 | % { & $special $_ }) -contains $folder) { exit 2 }
& "$windows\System32\icacls.exe" $folder /grant "*${sid}:(OI)(CI)M" /Q
exit $LASTEXITCODE
