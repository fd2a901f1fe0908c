/// <reference lib="webworker" />

// Service worker that caches emoji pictures, and fetches missing ones from a second host.
declare const self: ServiceWorkerGlobalScope

/** Folders with one picture per emoji code: flat SVGs, and 64-pixel PNGs as a fallback. */
const pictures: string = import.meta.env.VITE_EMOJI_PICTURES || `${self.location.origin}/emoji/`
const fallbackPictures: string = import.meta.env.VITE_EMOJI_FALLBACK_PICTURES ?? ''

const cacheName = 'quenzo-fluent-emoji-flat-1.1.0'

self.addEventListener('install', () => void self.skipWaiting())
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()))
self.addEventListener('fetch', (event) => {
  if (event.request.url.startsWith(pictures)) event.respondWith(respond(event.request))
})

async function fetchPicture(address: string): Promise<Response | undefined> {
  const response = await fetch(address).catch(() => undefined)
  return response?.ok ? response : undefined
}

async function fetchFallback(address: string): Promise<Response | undefined> {
  const code = new URL(address).pathname
    .split('/')
    .pop()
    ?.replace(/\.svg$/, '')
  return code && fallbackPictures ? fetchPicture(`${fallbackPictures}/${code}.png`) : undefined
}

async function respond(request: Request): Promise<Response> {
  const cache = await caches.open(cacheName)
  const cached = await cache.match(request)
  if (cached) return cached
  const picture = (await fetchPicture(request.url)) ?? (await fetchFallback(request.url))
  // The page then shows the character instead.
  if (!picture) return new Response(null, { status: 404 })
  // Fails when storage is full. The picture still shows.
  cache.put(request, picture.clone()).catch(() => {})
  return picture
}
