/** Whether a list is what it was, with more at its end at most: so it is with each page that comes while people scroll. */
export const beginsWith = <Item>(now: readonly Item[], before: readonly Item[]) =>
  before.every((item, index) => item === now[index])
