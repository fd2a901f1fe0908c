import { z } from 'zod'
import { newId, sharePassword } from '../sharedInputs.ts'
import { toDomain } from './domain.ts'
import { isWebAddress, linkAddress } from './linkAddress.ts'

const slug = z.string().trim().toLowerCase()

const hostName = z
  .string()
  .max(255)
  .transform(toDomain)
  .pipe(z.string('Enter a hostname such as blog.example.com'))

const link = z.object({
  label: z.string().trim().min(1).max(40),
  url: z
    .string()
    .transform(linkAddress)
    .pipe(z.url().max(500).refine(isWebAddress, 'Only http(s) links are allowed')),
})

const post = { slug, token: z.string().min(1), password: sharePassword.optional() }

/** Whom the page shows as signed in. */
const readerId = z.string().optional()

export const blogInputs = {
  update: z.object({
    username: z
      .string()
      .trim()
      .toLowerCase()
      .min(3)
      .max(40)
      .regex(/^[a-z0-9][a-z0-9_]*$/),
    enabled: z.boolean(),
    title: z.string().trim().min(1).max(80),
    description: z.string().trim().max(300),
    theme: z.enum(['paper', 'timeline', 'retro']),
    colorMode: z.enum(['light', 'dark']),
    showAvatar: z.boolean(),
    showName: z.boolean(),
    commentsEnabled: z.boolean(),
    hidePoweredBy: z.boolean(),
    customDomain: hostName.nullable(),
    closedNames: z.array(z.string().max(40)).max(100).optional(),
    seoTitle: z.string().trim().max(70).nullish(),
    seoDescription: z.string().trim().max(180).nullish(),
    links: z.array(link).max(8),
  }),

  home: z.object({
    slug,
    page: z.number().int().min(1).max(10_000).default(1),
    kind: z.enum(['all', 'articles', 'notes']).default('all'),
    query: z.string().trim().max(120).optional(),
    tag: z.string().trim().max(512).optional(),
    year: z.number().int().min(1970).max(3000).optional(),
    timezoneOffset: z.number().min(-1440).max(1440).default(0),
  }),

  post: z.object(post),
  follow: z.object({ slug, readerId }),
  unfollow: z.object({ slug, readerId }),
  verifyDomain: z.object({ domain: hostName }),

  comments: {
    list: z.object(post),
    create: z.object({ ...post, id: newId, readerId, content: z.string().trim().min(1).max(2000) }),
    delete: z.object({ id: z.string().min(1) }),
  },
}
