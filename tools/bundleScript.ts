import { build, type InlineConfig } from 'vite'

type Format = 'es' | 'iife'

/** Builds one file with all that it imports, apart from the client's modules. */
export async function bundleScript(
  entry: string,
  format: Format,
  define?: InlineConfig['define'],
): Promise<string> {
  const output = await build({
    configFile: false,
    logLevel: 'error',
    define,
    build: { write: false, target: 'es2022', lib: { entry, formats: [format], name: 'page' } },
  })
  const [first] = Array.isArray(output) ? output : [output]
  if (!first || !('output' in first)) throw new Error(`No code for ${entry}`)
  return first.output[0].code.trim()
}
