/*
 * Binds the IPC events, picks the page and renders it into #root, with the toaster beside it under
 * the same query client.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { api } from './data/api.ts';
import { bindIpcEvents } from './data/live.ts';
import { expireSession, queryClient } from './data/query-client.ts';
import './kit/theme.css';
import { AppToaster } from './kit/toast/app-toaster.tsx';
import { App } from './system/app.tsx';

bindIpcEvents(expireSession);

/**
 * The hash is tested first, so a normal start doesn't wait for the version; the showcase needs
 * both the hash and a dev build.
 */
const isShowcase = location.hash === '#kit' && (await api.getAppVersion()).dev;
const Page = isShowcase ? (await import('./kit/showcase/index.tsx')).Showcase : App;

const root = document.getElementById('root');
if (!root) throw new Error('The page has no root element');
createRoot(root).render(
  <StrictMode>
    <QueryClientProvider client={queryClient}>
      <Page />
      <AppToaster />
    </QueryClientProvider>
  </StrictMode>,
);
