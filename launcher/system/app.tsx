import { useSuspenseQuery } from '@tanstack/react-query';
import { authOpts } from '../data/account.ts';
import { Desk } from '../desk/index.tsx';
import { useMarkRoot } from '../kit/root-class.ts';
import { useT } from '../kit/text.ts';
import styles from './app.module.css';
import { LoginForm } from './sign-in/login-form.tsx';

/** Nobody signed in: the log-in form. Somebody: their page. */
export function App() {
  const { data: account } = useSuspenseQuery(authOpts);
  return account ? <Desk account={account} /> : <SignedOut />;
}

function SignedOut() {
  const t = useT();
  useMarkRoot('ql-chrome');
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
