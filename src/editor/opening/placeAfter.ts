import type { Operation, Path } from 'platejs'

/** Whether a path is that of one of the first blocks of a note. */
const isAmong = ([index = 0, ...inside]: Path, count: number) => inside.length === 0 && index < count

/**
 * Where a place between two blocks is after a change; it is told by the number of blocks before it. A reference to one
 * of the two would be lost, or go along, when that block is removed, merged or moved.
 */
export function placeAfter(place: number, operation: Operation): number {
  switch (operation.type) {
    case 'insert_node':
      return isAmong(operation.path, place + 1) ? place + 1 : place
    case 'split_node':
      return isAmong(operation.path, place) ? place + 1 : place
    case 'remove_node':
    case 'merge_node':
      return isAmong(operation.path, place) ? place - 1 : place
    case 'move_node': {
      const wasBefore = isAmong(operation.path, place)
      const left = wasBefore ? place - 1 : place
      // A block that comes to lie right at the place stays on its side.
      return isAmong(operation.newPath, wasBefore ? left + 1 : left) ? left + 1 : left
    }
    default:
      return place
  }
}
