import { useQueryClient } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useState } from 'react';
import { api } from '#launcher/data/api.ts';
import { LEGAL_VERSION_MISMATCH, pendingLegalDocuments, useLegalCheck } from '#launcher/data/legal.ts';
import { expireSession } from '#launcher/data/query-client.ts';
import { legalKeys } from '#launcher/data/query-keys.ts';
import { currentSignIn } from '#launcher/data/sign-in.ts';
import type { AcceptedDocument, LegalCheck } from '#shared/account/legal.ts';
import { fail } from '#shared/result.ts';
import { QuietAppLoading } from '../screens/app-fallback.tsx';
import { QuietLegalUpdateScreen } from '../screens/legal-update-screen.tsx';

/** New terms come before the application. A check that failed keeps nobody out. */
export function useLegalGate(userId: string | null, onSignOut: () => void): ReactNode {
  const { data: check } = useLegalCheck(userId);
  if (userId === null) return null;
  if (!check) return <QuietAppLoading />;
  const documents = check.state === 'checked' ? pendingLegalDocuments(check.status) : [];
  if (!documents.length) return null;
  return <LegalGate userId={userId} documents={documents} onSignOut={onSignOut} />;
}

interface Props {
  userId: string;
  documents: readonly AcceptedDocument[];
  onSignOut: () => void;
}

function LegalGate({ userId, documents, onSignOut }: Props) {
  const queryClient = useQueryClient();
  const [agreed, setAgreed] = useState(false);
  const [saving, setSaving] = useState(false);
  const [problem, setProblem] = useState<'save' | 'changed' | null>(null);

  async function agree() {
    if (!agreed || saving) return;
    const signIn = currentSignIn();
    /** Another streamer may be signed in by the time of an answer. */
    const keep = (check: LegalCheck) =>
      signIn === currentSignIn() && queryClient.setQueryData(legalKeys.check(userId), check);
    setSaving(true);
    setProblem(null);
    const answer = await api.acceptLegal([...documents]).catch(() => fail('IPC_ERROR', ''));
    if (answer.ok) {
      keep({ state: 'checked', status: answer.data });
      setAgreed(false);
    } else if (answer.code === 'UNAUTHORIZED') {
      return expireSession(signIn);
    } else if (answer.code === LEGAL_VERSION_MISMATCH) {
      setAgreed(false);
      const check = await api.refreshLegalStatus().catch((): LegalCheck => ({ state: 'failed' }));
      if (check.state === 'checked') keep(check);
      setProblem(check.state === 'checked' ? 'changed' : 'save');
    } else {
      setProblem('save');
    }
    setSaving(false);
  }

  return (
    <QuietLegalUpdateScreen
      pages={documents.map(({ id }) => id)}
      agreed={agreed}
      onAgreedChange={setAgreed}
      saving={saving}
      problem={problem}
      onAgree={() => void agree()}
      onSignOut={onSignOut}
    />
  );
}
