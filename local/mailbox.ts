export type Mail = { to: string; subject: string; text: string; code: string | null; at: string };

/** E-mails can't leave the machine; they are kept here, newest first, for people and tests to read. */
export function createMailbox(keep = 500) {
  const mails: Mail[] = [];
  return {
    async deliver(mail: Omit<Mail, 'at'>) {
      mails.unshift({ ...mail, at: new Date().toISOString() });
      mails.length = Math.min(mails.length, keep);
    },
    list: async (to?: string) =>
      to === undefined ? [...mails] : mails.filter((mail) => mail.to === to.trim().toLowerCase()),
  };
}

export type Mailbox = ReturnType<typeof createMailbox>;
