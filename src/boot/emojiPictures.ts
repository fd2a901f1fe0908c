/**
 * Keeps emoji pictures on the device. Without a picture host (the default) emoji show as characters, and a
 * worker would only stand in the way of every request.
 */
export function registerEmojiWorker() {
  if (!import.meta.env.VITE_EMOJI_PICTURES || !('serviceWorker' in navigator)) return
  navigator.serviceWorker.register('/fluent-emoji-cache-sw.js').catch(() => {})
}
