import type { SlideElementStyles } from '#contract/frames/slide-editor.ts';

/** What the toolbar shows of an element. */
export function getElementStyles(element: Element): SlideElementStyles {
  const style = getComputedStyle(element);
  const image = element.localName === 'img' ? (element as HTMLImageElement) : element.querySelector('img');
  const imageStyle = image && getComputedStyle(image);
  return {
    tagName: element.localName,
    fontFamily: style.fontFamily,
    fontSize: style.fontSize,
    fontWeight: style.fontWeight,
    fontStyle: style.fontStyle,
    textDecoration: style.textDecoration,
    textAlign: style.textAlign,
    color: style.color,
    backgroundColor: style.backgroundColor,
    letterSpacing: style.letterSpacing,
    lineHeight: style.lineHeight,
    marginTop: style.marginTop,
    marginRight: style.marginRight,
    marginBottom: style.marginBottom,
    marginLeft: style.marginLeft,
    paddingTop: style.paddingTop,
    paddingRight: style.paddingRight,
    paddingBottom: style.paddingBottom,
    paddingLeft: style.paddingLeft,
    ...(imageStyle && { width: imageStyle.width, height: imageStyle.height, src: image.src }),
  };
}
