/*
 * Signs in through Google's native library and turns its results and known error codes into a
 * GoogleAnswer; other errors are thrown on.
 */
import type { GoogleSignIn } from './googleSignIn.types';

const library = (): typeof import('@react-native-google-signin/google-signin') =>
  require('@react-native-google-signin/google-signin');

export const googleSignIn: GoogleSignIn = {
  async signIn(webClientId) {
    const { GoogleSignin, statusCodes } = library();
    try {
      GoogleSignin.configure({ webClientId });
      await GoogleSignin.hasPlayServices({ showPlayServicesUpdateDialog: true });
      // Forgets the earlier account so that the user gets to choose again. A failure here must not
      // stop the sign-in.
      await GoogleSignin.signOut().catch(() => {});
      const answer = await GoogleSignin.signIn();
      if (answer.type !== 'success') return { status: 'cancelled' };
      return answer.data.idToken ? { status: 'signedIn', idToken: answer.data.idToken } : { status: 'noToken' };
    } catch (error) {
      // Object() lets even a thrown null or undefined be asked for its code; the text then matches
      // no case and the error is rethrown.
      const code = String(Object(error).code);
      if (code === statusCodes.SIGN_IN_CANCELLED || code === statusCodes.IN_PROGRESS) return { status: 'cancelled' };
      if (code === statusCodes.PLAY_SERVICES_NOT_AVAILABLE) return { status: 'unavailable' };
      if (code === '10' || code === 'DEVELOPER_ERROR') return { status: 'notSetUp', error };
      throw error;
    }
  },
  signOut: async () => void (await library().GoogleSignin.signOut()),
};
