import { VENDOR_HOST } from '#contract/frames/vendor-host.ts';

/** The address of a page in `pages/vendors/`, for a frame in any page of ours. */
export function vendorPageUrl(name: string, query: Readonly<Record<string, string>> = {}): string {
  const url = new URL(`/vendors/${name}.html`, location.href);
  url.hostname = VENDOR_HOST;
  url.search = new URLSearchParams(query).toString();
  return url.href;
}
