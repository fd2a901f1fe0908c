import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { build, type InlineConfig, preview } from 'vite'

/** Builds the benchmark's page like the production client, serves it and returns its address. */
export async function servePage(root: string, outDir: string) {
  const config: InlineConfig = {
    configFile: false,
    root,
    publicDir: `${process.cwd()}/public`,
    logLevel: 'error',
    define: { __BUILD_ID__: '"bench"' },
    plugins: [react(), tailwindcss()],
    build: {
      outDir,
      emptyOutDir: true,
      target: 'es2022',
      rolldownOptions: { checks: { moduleLevelDirective: false } },
    },
  }
  await build(config)
  const server = await preview(config)
  const address = server.resolvedUrls?.local[0]
  if (!address) throw new Error('The page has no address')
  return { address, close: () => server.close() }
}
