import type { DiagnosisCode, GameDiagnosis } from '#shared/games/mod-diagnostics.ts';
import { isSmartAppControlBlocking } from './smart-app-control.ts';

type Diagnosis = GameDiagnosis['diagnosis'];
type Findings = Omit<GameDiagnosis, 'diagnosis'>;

const says = (code: DiagnosisCode, severity: Diagnosis['severity']): Diagnosis => ({ code, severity });

/** The first problem that applies, since it explains those after it. */
export function classify(findings: Findings): Diagnosis {
  const { modBridge, install, gameRunning, smartAppControl, injection } = findings;
  const { missingFiles, modifiedFiles } = install.footprint;
  if (modBridge.reachable) {
    return modBridge.slugMatches === false ? says('wrong-build', 'warn') : says('healthy', 'info');
  }
  if (!install.installed) return says('not-installed', 'warn');
  if (missingFiles.length || modifiedFiles.length) return says('files-damaged', 'fault');
  if (gameRunning === false) return says('game-not-running', 'info');
  if (install.sourceMatchesCatalog === false) return says('update-available', 'warn');
  if (gameRunning === null) return says('mod-unreachable', 'warn');
  if (smartAppControl && isSmartAppControlBlocking(smartAppControl.state, smartAppControl.blockedFiles)) {
    return says('smart-app-control', 'fault');
  }
  if (injection?.verdict === 'blocked') return says('injection-blocked', 'fault');
  if (injection?.verdict === 'loader-disabled') return says('loader-disabled', 'fault');
  if (injection?.verdict === 'crashed') return says('mod-crashed', 'fault');
  return says('mod-not-loading', 'fault');
}
