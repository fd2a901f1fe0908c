/** A small valid manifest, as an author writes it. */
export const testManifest = {
  appId: 'org.example.beans',
  version: '1.0.0',
  minRuntimeApi: '1.0.0',
  source: { repository: 'https://example.org/beans', revision: 'A'.repeat(40) },
  license: 'MIT',
  contentHash: `sha256:${'0'.repeat(64)}`,
  listing: { nameKey: 'name', summaryKey: 'summary', descriptionKey: 'description' },
  targets: { web: { entry: 'main.js', minHostVersion: '1.0.0' } },
  ui: { minComponentsVersion: '1.0.0', minTokensVersion: '1.0.0' },
  locales: { default: 'en', supported: ['en'] },
}
