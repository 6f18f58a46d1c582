/*
 * Holds the setup form's values and turns them into the input for a setup. Only what the streamer
 * changed is stored; the rest is worked out on each render from the stored server, the plan and
 * fixed fallbacks, in that order. `choicesOf` then checks the result.
 */
import { useState } from 'react';
import type { McSetupInput } from '#shared/channels/minecraft.ts';
import type { McServerConfig, McSetupPlan } from '#shared/minecraft/server.ts';
import { DEFAULT_RAM_GB } from '../memory.ts';
import type { AdminDraft } from '../parts/admin-choice.tsx';
import { adminOf, draftOf } from '../parts/admin-choice.tsx';

export type JavaKind = NonNullable<McSetupInput['java']>['kind'];
export type SetupChoices = Omit<McSetupInput, 'gameId'>;

interface Values {
  targetDir: string;
  ramGb: number;
  givesAdmin: boolean;
  admin: AdminDraft;
  javaKind: JavaKind;
  javaPath: string;
  acceptEula: boolean;
}

/** A server that is there already keeps its folder and settings, or a second, empty one would take its place. */
const defaultsOf = (plan: McSetupPlan | undefined, stored: McServerConfig | null): Values => ({
  targetDir: stored?.serverDir ?? plan?.defaultDir ?? '',
  ramGb: stored?.ramGb ?? plan?.recommendedRamGb ?? DEFAULT_RAM_GB,
  givesAdmin: stored?.admin?.mode !== 'off',
  admin: draftOf(stored?.admin?.mode === 'off' ? undefined : stored?.admin),
  javaKind: plan?.javaFound ? 'system' : 'auto',
  javaPath: '',
  acceptEula: false,
});

function choicesOf(values: Values): SetupChoices | null {
  const { targetDir, ramGb, javaKind: kind, acceptEula } = values;
  // Turning admin off is sent as a mode of its own. A falsy answer from `adminOf` means an
  // unfinished draft and blocks the form below.
  const admin = values.givesAdmin ? adminOf(values.admin) : ({ mode: 'off' } as const);
  // Windows copies a path in quotes.
  const path = values.javaPath.replace(/^[\s"]+|[\s"]+$/g, '');
  if (!acceptEula || !admin || (kind === 'manual' && !path)) return null;
  // A path typed earlier is dropped if the streamer has since moved away from `manual`.
  return { targetDir, ramGb, admin, acceptEula, java: kind === 'manual' ? { kind, path } : { kind } };
}

export function useSetupForm(plan: McSetupPlan | undefined, stored: McServerConfig | null) {
  const [chosen, setChosen] = useState<Partial<Values>>({});
  // Plan and config may arrive after the first render and still fill untouched fields. With 2 GB
  // in the plan and 6 stored, the form shows 6; once changed to 4, it stays 4.
  const values = { ...defaultsOf(plan, stored), ...chosen };
  return {
    ...values,
    // Builds on the previous edits, so two changes in a row don't undo each other.
    change: (change: Partial<Values>) => setChosen((before) => ({ ...before, ...change })),
    /** Null while something is missing. */
    choices: plan ? choicesOf(values) : null,
  };
}

export type SetupForm = ReturnType<typeof useSetupForm>;
