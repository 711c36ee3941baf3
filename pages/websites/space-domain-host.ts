import { DomainProvider } from '#contract/records/website-codes.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';

/** The whole host name of a site: for the service's own space domain the user types only its beginning. */
export function spaceDomainHost(name: string, provider: DomainProvider): string {
  return name && provider === DomainProvider.OrbiskSpace ? `${name}.${serviceSettings().spaceDomain}` : name;
}
