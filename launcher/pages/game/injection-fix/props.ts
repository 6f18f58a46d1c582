/**
 * Declares what an injection-fix view is given: a nullable verdict, the blocked files, busy flags
 * and action callbacks.
 */
export interface InjectionFixProps {
  gameName: string;
  installPath: string | null;
  verdict: 'blocked' | 'loader-disabled' | 'smart-app-control' | null;
  blockedFiles: readonly string[];
  gameRunning: boolean;
  repairing: boolean;
  onOpenAntivirus: () => void;
  onOpenSmartAppControl: () => void;
  onRepair: () => void;
  onLaunch: () => void;
  onClose: () => void;
}
