import { event } from '../event.ts'

export const emitTagsRefresh = () => event.emit('tags:refresh')

/** Answers a function that ends the subscription. */
export function onTagsRefresh(handler: () => void) {
  event.on('tags:refresh', handler)
  return () => event.off('tags:refresh', handler)
}
