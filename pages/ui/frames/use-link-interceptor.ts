const LEAVES_THE_PAGE = /^(https?:\/\/|\/\/|mailto:|tel:|#|$)/;

/** Keeps the clicks on links of a framed page inside the frame: relative ones open there, all others do nothing. */
function injectLinkInterceptor(frame: HTMLIFrameElement): void {
  const framed = frame.contentDocument;
  if (!framed) return;
  framed.addEventListener(
    'click',
    (event) => {
      const address = (event.target as Element).closest('a[href]')?.getAttribute('href');
      if (address === null || address === undefined) return;
      event.preventDefault();
      event.stopPropagation();
      const { origin, pathname, protocol } = framed.location;
      // Generated content has no address that a relative link could follow.
      if (LEAVES_THE_PAGE.test(address) || !protocol.startsWith('http')) return;
      const folder = pathname.slice(0, pathname.lastIndexOf('/') + 1);
      framed.location.href = origin + (address.startsWith('/') ? '' : folder) + address;
    },
    { capture: true },
  );
}

export function useLinkInterceptor() {
  return { injectLinkInterceptor };
}
