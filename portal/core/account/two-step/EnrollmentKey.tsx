import { useQuery } from '@tanstack/react-query'
import { twoStepTexts } from '#locale/texts/twoStep.ts'
import { useTexts } from '#locale/translate.ts'
import { apiClient } from '../../api/apiClient.ts'
import { errorMessage } from '../../api/errors.ts'
import { safeImageSource } from '../../safeUrls.ts'
import { AuthAlert } from '../shell/AuthControls.tsx'

/** The key for the authenticator app, as a QR code and as text. Always dark on white, as scanners need it. */
export function EnrollmentKey({ challenge }: { challenge: string }) {
  const t = useTexts(twoStepTexts)
  const { data, error } = useQuery({
    queryKey: ['two-factor-enrollment', challenge],
    queryFn: () => apiClient.twoFactorEnrollStart(challenge),
    // Never refetch: the server could create a new key after the user has scanned this one. Do not keep the secret key
    // in the cache.
    staleTime: 'static',
    retry: false,
    gcTime: 0,
  })
  if (error) return <AuthAlert text={errorMessage(error)} />
  if (!data) return null
  return (
    <div className="grid justify-items-center gap-1 rounded-card border bg-white px-4 pt-3 pb-4 text-brand-night">
      <img src={safeImageSource(data.qr)} alt={t('twostep.qr')} width={200} height={200} />
      <code className="select-all break-all text-center text-compact">{data.secret}</code>
    </div>
  )
}
