import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import type { PasswordRequest } from './pdf-view.ts';

/** Asks for the password of a protected file. */
export function PdfPassword({ wasWrong, answer }: PasswordRequest) {
  const [password, setPassword] = useState('');
  const unlock = () => {
    answer(password);
    setPassword('');
  };
  // No form element: in a sandbox without forms its events never come.
  return (
    <div className="pdf-password">
      <p role={wasWrong ? 'alert' : undefined}>{t(wasWrong ? 'pdf_wrong_password' : 'pdf_protected')}</p>
      <input
        type="password"
        aria-label={t('pdf_password')}
        placeholder={t('pdf_password')}
        value={password}
        onChange={(event) => setPassword(event.target.value)}
        onKeyDown={({ key }) => key === 'Enter' && password && unlock()}
      />
      <button type="button" disabled={!password} onClick={unlock}>
        {t('pdf_unlock')}
      </button>
    </div>
  );
}
