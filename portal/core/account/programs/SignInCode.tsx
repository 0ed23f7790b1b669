/** The short code that the user compares between the program and the browser. */
export function SignInCode({ label, code }: { label: string; code?: string }) {
  return (
    <div className="grid gap-1 rounded-card bg-soft p-4 text-center">
      <p className="text-compact text-muted">{label}</p>
      <p translate="no" className="figures h-10 pl-[0.2em] text-accent text-display tracking-[0.2em]">
        {code}
      </p>
    </div>
  )
}
