/** With this code the service ends when somebody else listens on its port. */
export const PORT_TAKEN = 98;
