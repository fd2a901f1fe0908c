import {
  FontBackgroundColorPlugin,
  FontColorPlugin,
  FontFamilyPlugin,
  FontSizePlugin,
} from '@platejs/basic-styles/react'

export const FontKit = [
  FontColorPlugin.configure({ inject: { targetPlugins: ['p'] } }),
  FontBackgroundColorPlugin.configure({ inject: { targetPlugins: ['p'] } }),
  FontSizePlugin.configure({ inject: { targetPlugins: ['p'] } }),
  FontFamilyPlugin.configure({ inject: { targetPlugins: ['p'] } }),
]
