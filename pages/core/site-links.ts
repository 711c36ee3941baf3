import { serviceSettings } from './service-settings.ts';

/** Pages of the public site that the application links to. */
export function siteLinks() {
  const { siteOrigin } = serviceSettings();
  return {
    site: siteOrigin,
    terms: `${siteOrigin}/doc/en/terms-of-service.html`,
    privacy: `${siteOrigin}/doc/en/privacy-policy.html`,
    /** Shows the agent's remote browser; the machine's address follows. */
    browserViewer: `${siteOrigin}/vnc/?host=`,
  };
}
