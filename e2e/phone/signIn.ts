import { getConfig } from 'expo/config';
import type { Backend } from '../../local/backend';
import type { Phone } from './fake/phone';

/** That of the sample people. */
export const PASSWORD = 'evening-light';

export async function signIn(phone: Phone, name = 'ada') {
  await phone.press('Let’s set you up');
  await phone.press('Already have an account? Sign in');
  await phone.type('Email', `${name}@velmora.test`);
  await phone.type('Password', PASSWORD);
  await phone.press('Sign in');
  await phone.see('Home');
}

/** The app's configuration, as it is built into an app that uses this backend and gets pushes. */
export function configFor({ url, anonKey }: Pick<Backend, 'url' | 'anonKey'>) {
  const { exp } = getConfig('.', { isPublicConfig: true });
  const extra = { ...exp.extra, supabaseUrl: url, supabaseAnonKey: anonKey };
  return { ...exp, android: { ...exp.android, googleServicesFile: 'google-services.json' }, extra };
}
