import type { DeepLinkPayload } from '#contract/bridge/deep-link.ts';

/** Reads `scheme://action?name=value`; `scheme:action` and `scheme:///action` mean the same. */
export function parseDeepLink(protocolName: string, link: string): DeepLinkPayload | undefined {
  const scheme = `${protocolName}:`;
  if (!link.startsWith(scheme)) return undefined;
  const [path = '', query] = link.slice(scheme.length).split('?');
  return {
    action: path.replace(/^\/+|\/+$/g, '') || 'open',
    params: Object.fromEntries(new URLSearchParams(query)),
    rawUrl: link,
  };
}

/** The link among the arguments of a start. */
export function findDeepLink(protocolName: string, commandLine: readonly string[]): string | undefined {
  return commandLine.find((argument) => argument.startsWith(`${protocolName}://`));
}

/** For the console: links carry tokens. */
export function redactLink(link: string): string {
  return link.replace(/([?&#][^=&#]*=)[^&#]*/g, '$1***');
}
