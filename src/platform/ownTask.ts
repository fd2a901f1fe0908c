/**
 * Runs something in a task of its own, and answers the way to call it off. While people scroll, browsers let timers wait
 * for frame after frame; what is urgent does not.
 */
export function ownTask(run: () => void, isUrgent: boolean): () => void {
  if (!isUrgent || !('scheduler' in window)) {
    const timer = setTimeout(run)
    return () => clearTimeout(timer)
  }
  let isWanted = true
  void scheduler.postTask(() => isWanted && run(), { priority: 'user-blocking' })
  return () => {
    isWanted = false
  }
}
