/**
 * The product's mark on a grid of 24 units: a ring that gives way to its satellite. Every logo, application icon and
 * page icon is made of this path.
 */
export const PRODUCT_MARK =
  'M21.52 8.95A10 10 0 1 1 15.05 2.48A4.6 4.6 0 0 0 13.46 5A6.1 6.1 0 1 0 19 10.54A4.6 4.6 0 0 0 21.52 8.95ZM14.84 6.06a3.1 3.1 0 1 0 6.2 0 3.1 3.1 0 1 0-6.2 0';
