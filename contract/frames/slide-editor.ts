// What the editor's page and the frame with the slide say to each other. Both come from the application itself; a frame
// inside a slide does not take part.

/** Pixels of the stage on which a slide stands. */
export const SLIDE_SIZE = { width: 1280, height: 720 } as const;

export type SlideSide = 'top' | 'right' | 'bottom' | 'left';

/** What the toolbar can ask for, with its value. */
export interface SlideCommandValues {
  UNDO: undefined;
  REDO: undefined;
  /** Gives the keyboard back to the text that is edited, with what was typed elsewhere by then. */
  TYPE_ON: string | undefined;
  /** A tag name. */
  CHANGE_HEADING: 'p' | 'h1' | 'h2' | 'h3';
  CHANGE_FONT_FAMILY: string;
  CHANGE_FONT_SIZE: string;
  TOGGLE_BOLD: undefined;
  TOGGLE_ITALIC: undefined;
  TOGGLE_UNDERLINE: undefined;
  TOGGLE_STRIKETHROUGH: undefined;
  CHANGE_ALIGN: 'left' | 'center' | 'right';
  CHANGE_TEXT_COLOR: string;
  CHANGE_BACKGROUND_COLOR: string;
  INSERT_LINK: undefined;
  INSERT_NEW_LINK: { readonly text: string; readonly url: string };
  ADD_LINK_TO_SELECTED_TEXT: { readonly text: string; readonly url: string };
  REMOVE_LINK: undefined;
  CHANGE_LETTER_SPACING: string;
  CHANGE_LINE_HEIGHT: string;
  CHANGE_MARGIN: { readonly direction: SlideSide; readonly value: string };
  CHANGE_PADDING: { readonly direction: SlideSide; readonly value: string };
  INSERT_IMAGE_FROM_URL: string;
  REPLACE_IMAGE: string;
  CHANGE_IMAGE_FIT: 'fill' | 'contain' | 'cover';
}
type SlideCommandType = keyof SlideCommandValues;
export type SlideEditorCommand = {
  [Type in SlideCommandType]: { readonly type: Type; readonly value?: SlideCommandValues[Type] };
}[SlideCommandType];

/** Computed values, as the browser reports them. */
export interface SlideElementStyles {
  readonly fontFamily: string;
  readonly fontSize: string;
  readonly fontWeight: string;
  readonly fontStyle: string;
  readonly textDecoration: string;
  readonly textAlign: string;
  readonly color: string;
  readonly backgroundColor: string;
  /** Lower case. */
  readonly tagName: string;
  readonly letterSpacing: string;
  readonly lineHeight: string;
  readonly marginTop: string;
  readonly marginRight: string;
  readonly marginBottom: string;
  readonly marginLeft: string;
  readonly paddingTop: string;
  readonly paddingRight: string;
  readonly paddingBottom: string;
  readonly paddingLeft: string;
  /** Of a picture, or of the first one inside. */
  readonly width?: string;
  readonly height?: string;
  readonly src?: string;
}

/** The history and the selection, sent whole each time. */
export interface SlideElementState {
  readonly canUndo: boolean;
  readonly canRedo: boolean;
  /** Whether a slide has edits, typed letters included, that no save has taken over. */
  readonly isUnsaved: boolean;
  readonly isSelected: boolean;
  readonly isTextElement: boolean;
  readonly isImageElement: boolean;
  readonly isImageContainer: boolean;
  readonly selectedText: string;
  /** Empty while nothing is edited. */
  readonly styles: Partial<SlideElementStyles>;
}

/** An edited slide. */
export interface EditedSlide {
  readonly html: string;
  /** What its file can hold if nobody else has written there. */
  readonly fileTexts: readonly string[];
}

export interface SlideEditorMessages {
  // From the editor's page to the frame:
  /** With the slide that was on the stage for whoever gave the command: a new picture may come late. */
  TOOLBAR_COMMAND: SlideEditorCommand & { readonly slideIndex?: number };
  SWITCH_SLIDE: { readonly slideIndex: number };
  /** The first slide, which the editor's page has read while the frame started; without a text it could not. */
  SLIDE_READ: { readonly path: string; readonly text?: string };
  GET_ALL_EDITED_HTML: Record<string, never>;
  /** These texts are in the files now: further edits begin from them. */
  SLIDES_SAVED: Readonly<Record<string, string>>;
  /** The service has not answered: these texts can be in the files or not. */
  SAVE_UNANSWERED: Readonly<Record<string, string>>;
  /** Slides have come, gone or moved. */
  DECK_CHANGED: SlideDeck;
  /** Others may have written into the files. Slides without unsaved edits follow them, and so do `givenUp`. */
  FILES_CHANGED: { readonly givenUp: readonly number[] };

  // From the frame to the editor's page:
  ELEMENT_STATE_UPDATE: SlideElementState;
  CONTENT_CHANGED: { readonly command: string; readonly element?: string };
  ELEMENT_SELECTED: { readonly tagName: string; readonly className: string; readonly id: string };
  ELEMENT_DESELECTED: undefined;
  /** The user has pressed the keys for it in the slide. */
  SAVE_WANTED: undefined;
  TRIGGER_LINK_INSERT_FOR_ELEMENT: { readonly selectedText: string; readonly elementId?: string };
  SLIDE_CHANGED: { readonly slideIndex: number };
  /** A slide that could not be shown: the one before stays. */
  SLIDE_FAILED: { readonly slideIndex: number };
  /** To be told over the whole editor; without a text, the last one has had its time. */
  NOTICE: { readonly kind: 'success' | 'error' | 'warning' | 'loading'; readonly text: string } | undefined;
  /** By slide index; only those that were changed. */
  ALL_EDITED_HTML: Readonly<Record<string, EditedSlide>>;
}
export type SlideEditorMessage = {
  [Type in keyof SlideEditorMessages]: { readonly type: Type; readonly payload?: SlideEditorMessages[Type] };
}[keyof SlideEditorMessages];

/** The slides that a frame is asked to open. */
export interface SlideDeck {
  readonly chatId: number;
  /** Addresses of the slides, in their order, and beside them the files that they come from. */
  readonly slides: readonly string[];
  readonly paths: readonly string[];
}
