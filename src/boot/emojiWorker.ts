/// <reference lib="webworker" />

// A background worker of the whole site: it keeps emoji pictures, and fetches a missing one from a second host.
declare const self: ServiceWorkerGlobalScope

/** The folder of the flat picture set, one SVG a code; and the one of 64-pixel PNG pictures behind it. */
const pictures: string = import.meta.env.VITE_EMOJI_PICTURES ?? ''
const fallbackPictures: string = import.meta.env.VITE_EMOJI_FALLBACK_PICTURES ?? ''

const cacheName = 'quenzo-fluent-emoji-flat-1.1.0'

self.addEventListener('install', () => void self.skipWaiting())
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()))
self.addEventListener('fetch', (event) => {
  if (pictures && event.request.url.startsWith(pictures)) event.respondWith(answer(event.request))
})

async function fetchPicture(address: string): Promise<Response | undefined> {
  const response = await fetch(address, { mode: 'cors', credentials: 'omit' }).catch(() => undefined)
  return response?.ok ? response : undefined
}

async function fetchFallback(address: string): Promise<Response | undefined> {
  const code = new URL(address).pathname
    .split('/')
    .pop()
    ?.replace(/\.svg$/, '')
  return code && fallbackPictures ? fetchPicture(`${fallbackPictures}/${code}.png`) : undefined
}

async function answer(request: Request): Promise<Response> {
  const cache = await caches.open(cacheName)
  const kept = await cache.match(request)
  if (kept) return kept
  const picture = (await fetchPicture(request.url)) ?? (await fetchFallback(request.url))
  // The page shows the character itself in place of a picture that fails.
  if (!picture) return new Response(null, { status: 404 })
  // A full device keeps nothing, and shows the picture all the same.
  cache.put(request, picture.clone()).catch(() => {})
  return picture
}
