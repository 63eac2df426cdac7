/** Replaces pasted line breaks with spaces, without moving the caret. Returns the box's text. */
export function toSingleLine(box: HTMLTextAreaElement): string {
  const { value, selectionStart, selectionEnd } = box;
  if (value.includes('\n')) {
    box.value = value.replaceAll('\n', ' ');
    box.setSelectionRange(selectionStart, selectionEnd);
  }
  return box.value;
}
