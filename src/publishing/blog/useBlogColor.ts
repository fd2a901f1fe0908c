import { useState } from 'react'
import type { BlogColorMode } from '../../contracts/publishing/blog.ts'
import { deviceStorage } from '../../platform/deviceStorage.ts'

const keyOf = (slug: string) => `quenzo:blog-color:${slug}`

/** The visitor's choice for this blog, or its default. */
function readBlogColorMode(slug: string, fallback: BlogColorMode): BlogColorMode {
  const stored = deviceStorage.get(keyOf(slug))
  return stored === 'light' || stored === 'dark' ? stored : fallback
}

/** The visitor's colour mode for a blog, stored on the device. */
export function useBlogColor(slug: string, fallback: BlogColorMode = 'light') {
  const [chosen, setChosen] = useState<{ slug: string; mode: BlogColorMode }>()
  const change = (mode: BlogColorMode) => {
    deviceStorage.set(keyOf(slug), mode)
    setChosen({ slug, mode })
  }
  return [chosen?.slug === slug ? chosen.mode : readBlogColorMode(slug, fallback), change] as const
}
