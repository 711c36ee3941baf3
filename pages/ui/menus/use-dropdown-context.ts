import { createContext, use } from 'react';

export const DropdownContext = createContext({ closeDropdown: () => {} });

/** Lets the custom content of a menu close it. */
export function useDropdownContext() {
  return use(DropdownContext);
}
