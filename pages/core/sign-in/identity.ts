import { initializeApp } from 'firebase/app';
import { connectAuthEmulator, GoogleAuthProvider, initializeAuth, signInWithCredential } from 'firebase/auth';
import { serviceSettings } from '../service-settings.ts';

// The client of the identity service weighs more than a page: load this file only when somebody signs in.

const { identityApiKey, identityOrigin, identityProjectId } = serviceSettings();

/** Keeps nobody signed in beyond this page: the session of the user is our own service's. */
const identityAuth = initializeAuth(
  initializeApp({
    apiKey: identityApiKey,
    authDomain: new URL(identityOrigin).host,
    projectId: identityProjectId,
  }),
);
const { serviceOrigin } = desktopPlatform;
if (serviceOrigin) connectAuthEmulator(identityAuth, serviceOrigin, { disableWarnings: true });

/** Gives the token that our service takes in exchange for Google's. */
export async function exchangeGoogleToken(googleToken: string): Promise<string> {
  const { user } = await signInWithCredential(identityAuth, GoogleAuthProvider.credential(googleToken));
  const token = await user.getIdToken();
  await identityAuth.signOut();
  return token;
}
