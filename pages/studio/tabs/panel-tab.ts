/** What the content of each tab gets. */
export interface PanelTabProps {
  /**
   * Whether it is on screen: its tab is selected, and the panel open. It stays mounted when it is not, and does no work
   * then. `Activity` pauses a content whose effects may begin anew; a page in a frame is better left alone.
   */
  readonly isVisible: boolean;
}
