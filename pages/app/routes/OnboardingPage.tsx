import { OnboardingCarousel } from '../onboarding/OnboardingCarousel.tsx';

async function leave() {
  const { isLoggedIn } = await desktopAPI.checkAuthStatus().catch(() => ({ isLoggedIn: false }));
  if (isLoggedIn) await desktopAPI.loginComplete();
  else await desktopAPI.navigateToLogin('onboarding:not_logged_in');
}

export default function OnboardingPage() {
  return <OnboardingCarousel onComplete={() => void leave()} />;
}
