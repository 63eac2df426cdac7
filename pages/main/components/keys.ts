/** Whether the key goes to an input method. Some send the Enter that confirms a composition with key code 229 only. */
export const isComposing = (event: KeyboardEvent): boolean => event.isComposing || event.keyCode === 229;

/** A key handler that runs `submit` on Enter, unless that Enter confirms an input-method composition. */
export const onEnter = (submit: () => void) => (event: KeyboardEvent) => {
  if (event.key !== 'Enter' || isComposing(event)) return;
  event.preventDefault();
  submit();
};
