import { onTestFinished } from 'vitest'
import { queryClient } from '#core/queryClient.ts'

/** Chooses one of two companies, or all, as the top bar does. For tests of functions, which render no top bar. */
export function chooseCompany(empresa: 'Norte' | 'Sur' | null, cache = queryClient) {
  const empresas = ['Norte', 'Sur'].map((nombre) => ({ id: nombre, nombre }))
  cache.setQueryData(['me'], { username: 'ana', empresas, empresa })
  onTestFinished(() => cache.clear())
}
