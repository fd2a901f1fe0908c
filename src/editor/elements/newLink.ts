import { createPlatePlugin } from 'platejs/react'

/** Whether the form for a new link is open. */
export const NewLinkPlugin = createPlatePlugin({ key: 'newLink', options: { isOpen: false } })
