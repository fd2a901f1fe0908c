/*
 * Describes a custom page of an App and checks that its size limits fit its initial size. Defaults
 * are filled in before the limits are compared, so a minimum width of 400 without a width is
 * measured against 360 and refused. An absent maximum takes the initial size for the comparison
 * only, which always passes, and stays absent in the result.
 */
import * as z from 'zod/mini'
import { artifactPath, integerOf, rules, stableIdentifier } from '../schemaParts.ts'

/**
 * Limits may go down to 48, well below the smallest initial size of 280 by 180, so that a window
 * can be made smaller than it opened.
 */
const size = { width: integerOf(280, 4096), height: integerOf(180, 4096), bound: integerOf(48, 4096) }

/** An HTML page of an App, and the window in which it likes to be shown. */
export const customViewSchema = z
  .strictObject({
    id: stableIdentifier,
    entry: artifactPath,
    presentation: z._default(z.enum(['embedded', 'floating-window']), 'embedded'),
    width: z._default(size.width, 360),
    height: z._default(size.height, 520),
    resizable: z._default(z.boolean(), true),
    resizeAxis: z._default(z.enum(['both', 'horizontal', 'vertical']), 'both'),
    minWidth: z._default(size.bound, 48),
    minHeight: z._default(size.bound, 48),
    maxWidth: z.optional(size.bound),
    maxHeight: z.optional(size.bound),
  })
  .check(
    rules(({ width, height, minWidth, minHeight, maxWidth = width, maxHeight = height }) =>
      [
        {
          path: ['minWidth'],
          isBroken: minWidth > width,
          message: 'minimum width cannot exceed the initial width',
        },
        {
          path: ['minHeight'],
          isBroken: minHeight > height,
          message: 'minimum height cannot exceed the initial height',
        },
        {
          path: ['maxWidth'],
          isBroken: width > maxWidth,
          message: 'maximum width cannot be less than the initial width',
        },
        {
          path: ['maxHeight'],
          isBroken: height > maxHeight,
          message: 'maximum height cannot be less than the initial height',
        },
      ]
        .filter(({ isBroken }) => isBroken)
        .map(({ path, message }) => ({ path, message })),
    ),
  )

/**
 * The output type, in which fields with a default are always present.
 */
export type CustomViewSpec = z.output<typeof customViewSchema>
