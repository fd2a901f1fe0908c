import { z } from 'zod'

const place = {
  target: z.enum(['web', 'desktop', 'android', 'ios', 'browser']),
  surface: z.enum([
    'sidebar',
    'settings',
    'sync/action',
    'ai/tool',
    'app/toolbar',
    'app/card',
    'note/context-menu',
    'note/card',
    'editor/toolbar',
    'editor/block',
    'search/result',
    'search/result-action',
    'browser/context-menu',
  ]),
}

const keys = z
  .array(z.string().regex(/^[\w.:-]{3,260}$/))
  .max(256)
  .refine((list) => new Set(list).size === list.length, 'an entry cannot stand in two places')

export const appContributionInputs = {
  list: z.object(place),
  preference: z.object(place),
  setPreference: z.object({ ...place, order: keys, collapsed: keys }),
}
