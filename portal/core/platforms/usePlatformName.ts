import { useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'
import type { Platform } from '../api/platformRecords.ts'
import { platformsQuery } from './platformsQuery.ts'

const MIN_PREFIX_LENGTH = 4

const keepLettersAndDigits = (text: unknown) =>
  String(text ?? '')
    .toLowerCase()
    .replace(/[^a-z0-9]/g, '')

/**
 * Finds a platform by its code or name. The assistant spells loosely: "mercado_pago" or "mercado" for `MercadoPago`.
 */
function findPlatform(platforms: Platform[], id: unknown): Platform | undefined {
  const wanted = keepLettersAndDigits(id)
  const isSimilar = ({ platform, nombre }: Platform) => {
    const code = keepLettersAndDigits(platform)
    return (
      code === wanted ||
      keepLettersAndDigits(nombre) === wanted ||
      (wanted.length >= MIN_PREFIX_LENGTH && code.startsWith(wanted))
    )
  }
  return platforms.find(({ platform }) => platform === id) ?? platforms.find(isSimilar)
}

/**
 * Returns a function that turns a platform's code into its name. An unknown code stays unchanged, and so does any code
 * until the list has loaded.
 */
export function usePlatformName() {
  const { data: platforms } = useQuery(platformsQuery)
  return useCallback(<Code>(id: Code): string | Code => findPlatform(platforms ?? [], id)?.nombre ?? id, [platforms])
}
