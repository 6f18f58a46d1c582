// @vitest-environment happy-dom
import { render } from '@testing-library/react';
import { expect, onTestFinished, test } from 'vitest';
import { useT } from '#scenes/common/text.ts';
import { locales } from './catalogs.ts';
import { SceneText } from './scene-text.tsx';
import { initI18n } from './text.ts';

function Scene() {
  const t = useT();
  return <p>{t('{name} leads', { name: 'Noor' })}</p>;
}

test('only a scene inside SceneText is translated', () => {
  // A catalog with one entry, in which the name moves into a Japanese sentence, so a translated
  // result can't be mistaken for the English one.
  locales.ja = { '{name} leads': '{name}がトップ' };
  initI18n('ja');
  // The language is shared by the whole module, so it is set back even if an expectation fails.
  onTestFinished(() => initI18n('en'));
  // Without the wrapper the scene gets the context's default, which fills in the name but keeps
  // the English words.
  expect(render(<Scene />).container.textContent).toBe('Noor leads');
  expect(render(<Scene />, { wrapper: SceneText }).container.textContent).toBe('Noorがトップ');
});
