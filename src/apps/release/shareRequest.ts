/** Shares a pending request between callers with the same key. */
export function shareRequest<Value>(
  pending: Map<string, Promise<Value>>,
  key: string,
  start: () => Promise<Value>,
): Promise<Value> {
  const running = pending.get(key)
  if (running) return running
  const started = start().finally(() => {
    if (pending.get(key) === started) pending.delete(key)
  })
  pending.set(key, started)
  return started
}
