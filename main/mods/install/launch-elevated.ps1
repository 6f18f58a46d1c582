try {
  $start = [Diagnostics.ProcessStartInfo]::new($program, $arguments)
  $start.UseShellExecute = $true
  $start.Verb = 'runas'
  $start.WindowStyle = $window
  $process = [Diagnostics.Process]::Start($start)
  if (!$process) { exit 1223 }
  $process.WaitForExit()
  exit $process.ExitCode
} catch {
  # The number means "cancelled" in every language, the message only in some.
  $cause = $_.Exception.GetBaseException()
  if ($cause.NativeErrorCode -eq 1223 -or $cause.Message -match 'cancel') { exit 1223 }
  exit 1
}
