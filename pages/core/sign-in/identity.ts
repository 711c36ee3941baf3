import { initializeApp } from 'firebase/app';
import { getAuth, GoogleAuthProvider } from 'firebase/auth';
import { serviceSettings } from '../service-settings.ts';

// The client of the identity service weighs more than a page: load this file only when somebody signs in or out.

const { identityApiKey, identityOrigin, identityProjectId } = serviceSettings();

export const identityAuth = getAuth(
  initializeApp({
    apiKey: identityApiKey,
    authDomain: new URL(identityOrigin).host,
    projectId: identityProjectId,
  }),
);

export const googleAuthProvider = new GoogleAuthProvider().setCustomParameters({ prompt: 'select_account' });
