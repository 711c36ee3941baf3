/**
 * Scripts of other makers run in frames on a host of their own below our scheme (`pages/vendors/`): there they have no
 * bridge and none of our storage. Browsers find names that end in .localhost on this machine, so that dev builds, whose
 * pages come from a server, have the same host.
 */
export const VENDOR_HOST = 'vendors.app.localhost';
