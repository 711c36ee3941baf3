export function WebsiteExtractionView() {
  return null;
}

export function WebSearchResultsView() {
  return null;
}

export function ImageSearchResultsView() {
  return null;
}

export function ExtractedTextView() {
  return null;
}

export function PdfTextView() {
  return null;
}

export function PdfExtractionView() {
  return null;
}

export function JsonResultView() {
  return null;
}
