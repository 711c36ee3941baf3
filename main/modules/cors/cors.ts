import { session } from 'electron';
import { isAppFrame } from '#main/config/routes.ts';
import { serviceSettings } from '#main/config/service.ts';

/**
 * The service's own addresses, the sites that it hosts, as slides have fonts, and the object storage that the environment
 * names, with its buckets as sub-domains.
 */
function getReadableAddresses(): string[] {
  const { apiOrigin, siteOrigin, storageOrigin, ...others } = serviceSettings;
  const sites = [others.spaceDomain, others.previewHostSuffix, others.publicHostSuffix];
  const storageHost = process.env.OSS_ENDPOINT?.replace(/^https?:\/\//, '');
  const hosts = [...sites, storageHost].flatMap((host) => host?.replace(/^\./, '') || []);
  return [
    ...[apiOrigin, siteOrigin, storageOrigin].map((origin) => `${origin}/*`),
    ...hosts.flatMap((host) => [`*://${host}/*`, `*://*.${host}/*`]),
  ];
}

/** Lets app pages, and no others, read answers of the service and its storage; web security stays on for the rest. */
export function allowServiceAnswers() {
  session.defaultSession.webRequest.onHeadersReceived({ urls: getReadableAddresses() }, (details, answer) => {
    if (!isAppFrame(details.frame)) return answer({});
    const headers = Object.entries(details.responseHeaders ?? {}).filter(([name]) => !/^access-control-/i.test(name));
    const responseHeaders = {
      ...Object.fromEntries(headers),
      'Access-Control-Allow-Origin': [details.frame?.origin ?? 'null'],
      // The star does not stand for this one.
      'Access-Control-Allow-Headers': ['*, Authorization'],
      'Access-Control-Allow-Methods': ['*'],
      'Access-Control-Expose-Headers': ['*'],
    };
    // A service that knows nothing of the question that browsers ask first answers it with an error.
    answer(details.method === 'OPTIONS' ? { responseHeaders, statusLine: 'HTTP/1.1 200 OK' } : { responseHeaders });
  });
}
