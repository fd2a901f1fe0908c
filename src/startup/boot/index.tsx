import { QueryClientProvider } from '@tanstack/react-query'
import { createRoot } from 'react-dom/client'
import '../../shell/styles.css'
import { ApiProvider, createApiClient } from '../transport/api.tsx'
import { queryClient } from '../transport/queryClient.ts'
import { initTranslations } from './translations.ts'

void initTranslations()
const bootClient = createApiClient()
const root = document.getElementById('root')
if (root) {
  createRoot(root).render(
    <QueryClientProvider client={queryClient}>
      <ApiProvider client={bootClient} queryClient={queryClient}>
        <p className="p-4 text-muted">Quenzo</p>
      </ApiProvider>
    </QueryClientProvider>,
  )
}
