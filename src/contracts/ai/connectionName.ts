/** Names an account at a provider after it, with a number if there is another one: people could not tell them apart. */
export function connectionName(provider: string, connections: readonly { name: string }[]): string {
  const names = new Set(connections.map(({ name }) => name))
  let name = provider
  for (let number = 2; names.has(name); number += 1) name = `${provider} ${number}`
  return name
}
