/** The tags that a search finds. People may type the "#" that tags begin with. */
export function matchingTags(paths: readonly string[], search: string): readonly string[] {
  const words = search.toLowerCase().replace('#', '')
  return search ? paths.filter((path) => path.toLowerCase().includes(words)) : paths
}
