declare global {
  interface Window {
    EXCALIDRAW_ASSET_PATH?: string
  }
}

// The drawing tools read it when they load, and would otherwise fetch their fonts from another host.
window.EXCALIDRAW_ASSET_PATH = '/drawing/'

export {}
