/** The whole list after some of its files have changed places among themselves. All others stay where they are. */
export function placeAmong<File>(files: readonly File[], moved: readonly File[]): File[] {
  const next = moved.values()
  return files.map((file) => (moved.includes(file) ? (next.next().value ?? file) : file))
}

/** The records of files in their new order. Files of one name stay together: nothing tells their records apart. */
export function sortLike<Named extends { name: string }>(
  records: readonly Named[],
  files: readonly { name: string }[],
): Named[] {
  const placeOf = ({ name }: Named) => files.findIndex((file) => file.name === name)
  return records.toSorted((one, other) => placeOf(one) - placeOf(other))
}
