import { onTestFinished } from 'vitest'
import { queryClient } from '#core/queryClient.ts'

/** One of two companies in the top bar, or all, for what looks there without being a component. */
export function chooseCompany(empresa: 'Norte' | 'Sur' | null) {
  const empresas = ['Norte', 'Sur'].map((nombre) => ({ id: nombre, nombre }))
  queryClient.setQueryData(['me'], { username: 'ana', empresas, empresa })
  onTestFinished(() => queryClient.clear())
}
