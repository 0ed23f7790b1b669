import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import { withTimeout } from '#core/api/timing.ts'
import { fetchChannelNamesFor } from '#core/channelsQuery.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { FormCard } from '../../shared/forms/FormCard.tsx'
import { WriteButton } from '../../shared/forms/WriteButton.tsx'
import { PlainList, PlainListItem } from '../../shared/page/PlainList.tsx'
import { FIRM_KEYS, inviteAccountant, revokeAccountant } from './firmApi.ts'
import type { ExternalAccountant } from './records.ts'
import { type ShowOutcome, useFirmWrites } from './useFirmWrites.ts'

type Props = { accountants?: ExternalAccountant[]; showOutcome: ShowOutcome }

export function AccountantsCard({ accountants, showOutcome }: Props) {
  const inviteWrites = useFirmWrites(showOutcome)
  const revokeWrites = useFirmWrites(showOutcome)
  const draft = useDraft({ email: '' }, { name: 'estudio-contador', busy: inviteWrites.busy, keptAcrossViews: true })

  async function invite() {
    const invited = await inviteWrites.run('invite', {
      send: () => inviteAccountant(draft.values.email.trim()),
      notice: ({ nombre, parent }) => `Invitamos a ${nombre} (${parent}) como contador de esta empresa.`,
      refresh: FIRM_KEYS,
    })
    if (invited) draft.reset()
  }

  const revoke = (username: string) =>
    revokeWrites.run(username, {
      async send() {
        await revokeAccountant(username)
        // The access is already revoked. Wait at most three seconds for the channels, so that the success message
        // appears soon.
        return withTimeout(() => fetchChannelNamesFor(username), null, 3000).catch(() => '')
      },
      notice: (channels) =>
        `Acceso del contador revocado.${channels && ` ${username} sigue recibiendo lo que sale por: ${channels}.`}`,
      refresh: FIRM_KEYS,
    })

  const accountantLines = accountants?.map(({ username, nombre, parent }) => (
    <PlainListItem
      key={username}
      detail={parent}
      end={
        <WriteButton
          compact
          writes={revokeWrites}
          name={username}
          aria-label={`Quitar acceso a ${nombre}`}
          onClick={() => revoke(username)}
        >
          Quitar acceso
        </WriteButton>
      }
    >
      {nombre}
    </PlainListItem>
  ))

  return (
    // Revoking an accountant's access removes the clicked button, so focus must move to an element nearby.
    <div ref={focusAncestorOnRemoval} className="outline-none">
      <FormCard
        title="Contadores externos de la empresa activa"
        description="Invitá a un contador que ya usa BRIVOK para que acceda a esta empresa con perfil Contador desde su propio estudio."
        writes={inviteWrites}
        name="invite"
        variant="outline"
        busyLabel="Invitando…"
        submitLabel="Invitar contador"
        onSubmit={invite}
        below={Boolean(accountantLines?.length) && <PlainList>{accountantLines}</PlainList>}
      >
        <Field label="Correo del contador" required className="col-span-full">
          <TextInput {...draft.field('email')} type="email" placeholder="contador@estudio.com" />
        </Field>
      </FormCard>
    </div>
  )
}
