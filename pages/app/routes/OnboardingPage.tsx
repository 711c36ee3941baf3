async function finish() {
  await desktopAPI.setLocalStorageConfig({ isOnboardingCompleted: true });
  await desktopAPI.navigateToLogin('onboarding');
}

export default function OnboardingPage() {
  return (
    <main>
      <h1>Welcome</h1>
      <button type="button" onClick={() => void finish()}>
        Start
      </button>
    </main>
  );
}
