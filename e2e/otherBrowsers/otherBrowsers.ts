import { Firefox } from './Firefox.ts'
import { WebKit } from './WebKit.ts'

export const otherBrowsers = [Firefox, WebKit]
