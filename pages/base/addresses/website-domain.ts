import { DomainProvider } from '#contract/records/website-codes.ts';
import { t, type TextKey } from '../translate.ts';

/** Whether a domain typed for a website can be used, and what to tell the user if not. An empty field has no message. */
export function validateDomain({ domain, domainMode }: { domain: string; domainMode: DomainProvider }) {
  if (!domain) return { isValid: false, error: '' };
  const problem = domainMode === DomainProvider.OrbiskSpace ? subdomainProblem(domain) : domainProblem(domain);
  return { isValid: !problem, error: problem ? t(problem) : '' };
}

function subdomainProblem(name: string): TextKey | undefined {
  if (name.length > 63) return 'subdomain_too_long';
  return /^[a-z\d]+(?:-+[a-z\d]+)*$/i.test(name) ? undefined : 'invalid_subdomain_format';
}

function domainProblem(domain: string): TextKey | undefined {
  if (/[^a-z\d.-]/i.test(domain)) return 'invalid_domain_format';
  if (!domain.includes('.')) return 'domain_must_include_tld';
  if (/^[.-]|[.-]$|\.\.|--/.test(domain)) return 'invalid_domain_format_hypen';
  const labels = domain.split('.');
  if (labels.some((label) => label.length > 63)) return 'invalid_domain_format';
  if (/\.-|-\./.test(domain)) return 'invalid_domain_format_hypen';
  if (domain.length > 253) return 'subdomain_too_long';
  // No top-level domain is a number, but the last part of an address like 10.0.0.12 is.
  return /^(?:.|\d+)$/.test(labels.at(-1) ?? '') ? 'invalid_domain_format' : undefined;
}

/** Whether two addresses, with or without a scheme, lead to the same host. */
export function isSameHost(a: string, b: string): boolean {
  const [hostA, hostB] = [a, b].map((address) =>
    URL.parse(/^https?:\/\//.test(address) ? address : `https://${address}`),
  );
  if (hostA && hostB) return hostA.hostname === hostB.hostname;
  return withoutScheme(a) === withoutScheme(b);
}

export function withoutScheme(address: string): string {
  return address.replace(/^https?:\/\//, '').replace(/\/$/, '');
}
