import { onTestFinished } from 'vitest'
import { queryClient } from '#core/queryClient.ts'

/** Chooses one of two companies in the top bar, or all, for tests of functions without a component. */
export function chooseCompany(empresa: 'Norte' | 'Sur' | null, cache = queryClient) {
  const empresas = ['Norte', 'Sur'].map((nombre) => ({ id: nombre, nombre }))
  cache.setQueryData(['me'], { username: 'ana', empresas, empresa })
  onTestFinished(() => cache.clear())
}
