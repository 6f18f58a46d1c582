import { useQuery } from '@tanstack/react-query';
import { authOpts } from '../data/account.ts';
import { Desk } from '../desk/index.tsx';
import { FailedState, LoadingState } from '../kit/panel-states.tsx';
import { useT } from '../kit/text.ts';
import styles from './app.module.css';
import { LoginForm } from './sign-in/login-form.tsx';

/** Nobody signed in: the log-in form. Somebody: their page. */
export function App() {
  const t = useT();
  const account = useQuery(authOpts);

  if (account.isPending) {
    return (
      <main className={styles.stage}>
        <LoadingState label={t('Loading your account…')} />
      </main>
    );
  }
  if (account.isError) {
    return (
      <main className={styles.stage}>
        <FailedState
          title={t('We can’t reach Kelvori.')}
          error={account.error}
          retrying={account.isFetching}
          onRetry={() => void account.refetch()}
        />
      </main>
    );
  }
  if (account.data) return <Desk account={account.data} />;
  return (
    <main className={styles.stage}>
      <section className={styles.card}>
        <header>
          <h1>{t('Welcome back')}</h1>
          <p>{t('Log in to run your stream.')}</p>
        </header>
        <LoginForm onAuth={() => {}} />
      </section>
    </main>
  );
}
