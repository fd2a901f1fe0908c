import { z } from 'zod'

/** People type addresses with or without "https://", and paste those of single pages. */
const siteOrigin = z
  .string()
  .trim()
  .max(500)
  .transform((address) => URL.parse(address.includes('://') ? address : `https://${address}`))
  .refine((url) => url !== null && /^https?:$/.test(url.protocol), 'This is not the address of a site.')
  .transform((url) => url?.origin ?? '')

export const hubInputs = {
  notes: z.object({
    page: z.coerce.number().int().min(1).max(10_000).default(1),
    size: z.coerce.number().int().min(1).max(100).default(30),
    searchText: z.string().trim().max(200).nullish(),
  }),
  follow: z.object({ siteUrl: siteOrigin }),
  /** As the list of followed sites has it. */
  unfollow: z.object({ siteUrl: z.string() }),
}
