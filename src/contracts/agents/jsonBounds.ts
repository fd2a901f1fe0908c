const mostValues = 10_000
const deepestLevel = 32

/** Throws if a value is too large to be checked. Without recursion, which deep values would overflow. */
export function assertAgentJsonBounds(value: unknown) {
  const waiting = [{ value, depth: 0 }]
  const met = new Set<object>()
  let count = 0
  for (let next = waiting.pop(); next; next = waiting.pop()) {
    const { value, depth } = next
    if (++count > mostValues) throw new Error('agent JSON exceeds node limit')
    if (depth > deepestLevel) throw new Error('agent JSON exceeds depth limit')
    if (typeof value !== 'object' || value === null) continue
    if (met.has(value)) throw new Error('agent JSON must not contain cycles')
    met.add(value)
    for (const member of Object.values(value)) waiting.push({ value: member, depth: depth + 1 })
  }
}
