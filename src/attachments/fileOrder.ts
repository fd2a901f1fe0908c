/** Applies a new order to some of the files. All others keep their index. */
export function reorderAmong<File>(files: readonly File[], reordered: readonly File[]): File[] {
  const next = reordered.values()
  return files.map((file) => (reordered.includes(file) ? (next.next().value ?? file) : file))
}

/** Sorts the records of files like the files. Those with equal names stay together, as nothing distinguishes them. */
export function sortLike<Named extends { name: string }>(
  records: readonly Named[],
  files: readonly { name: string }[],
): Named[] {
  const indexOf = ({ name }: Named) => files.findIndex((file) => file.name === name)
  return records.toSorted((one, other) => indexOf(one) - indexOf(other))
}
