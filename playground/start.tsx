import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { buildFlags } from '#pages/base/build-flags.ts';
import { setLanguage } from '#pages/base/language.ts';
import { loadTexts } from '#pages/base/translate.ts';
import { ControlTheme } from '#pages/ui/theme/ControlTheme.tsx';
import { loadFont } from '#pages/ui/theme/load-font.ts';
import { ThemeRoot } from '#pages/ui/theme/ThemeRoot.tsx';
import { Playground } from './Playground.tsx';

const choices = new URLSearchParams(location.search);
localStorage.setItem('theme', choices.get('theme') ?? 'system');
setLanguage(choices.get('lang') ?? 'en');
buildFlags.isWebBuild = choices.get('build') === 'web';
await Promise.all([loadTexts(), loadFont()]);

createRoot(document.getElementById('root') as HTMLElement).render(
  <StrictMode>
    <ThemeRoot>
      <ControlTheme>
        <Playground />
      </ControlTheme>
    </ThemeRoot>
  </StrictMode>,
);
