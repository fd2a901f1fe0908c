type ToastLibrary = typeof import('./toastLibrary.tsx')
type Message = (show: ToastLibrary['show']) => void

let library: ToastLibrary | undefined
let isLoading = false
let arrive: (library: ToastLibrary) => void

/** The code that draws messages, once something has loaded it. */
export const toastLibrary = new Promise<ToastLibrary>((resolve) => {
  arrive = resolve
})

/** By id, so that a message which replaces another does so while both still wait. */
const waiting = new Map<string, Message>()

async function load() {
  try {
    library = await import('./toastLibrary.tsx')
    for (const message of waiting.values()) message(library.show)
    waiting.clear()
    arrive(library)
  } catch (error) {
    // The next message tries again, and brings the others along.
    isLoading = false
    console.error('Messages cannot be shown yet:', error)
  }
}

export function loadToastLibrary() {
  if (isLoading || library) return
  isLoading = true
  void load()
}

/** Shows a message, if need be as soon as the code for it has loaded. */
export function deliverToast(id: string, message: Message) {
  if (library) {
    message(library.show)
  } else {
    waiting.set(id, message)
    loadToastLibrary()
  }
}

/** Without an id, takes every message away. */
export function withdrawToast(id?: string) {
  if (library) library.close(id)
  else if (id === undefined) waiting.clear()
  else waiting.delete(id)
}
