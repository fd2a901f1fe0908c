type Click = Pick<MouseEvent, 'button' | 'ctrlKey' | 'metaKey' | 'shiftKey' | 'altKey'>

/** Whether the browser handles this click on a link itself: in a new tab or window, or as a download. */
export const opensNewTab = ({ button, ctrlKey, metaKey, shiftKey, altKey }: Click) =>
  button !== 0 || ctrlKey || metaKey || shiftKey || altKey
