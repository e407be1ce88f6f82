import { StyleSheet } from 'react-native';

/** Where the screens place their blocks. */
export const ob = {
  ...StyleSheet.create({
    head: { paddingTop: 24, paddingHorizontal: 24 },
    headTall: { paddingTop: 30, paddingHorizontal: 24 },
    glassWrap: { paddingTop: 24, paddingHorizontal: 16 },
    glassWrapTight: { paddingTop: 22, paddingHorizontal: 16, gap: 12 },
    centre: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 28 },
    centreProfile: {
      flexGrow: 1,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 24,
      paddingVertical: 24,
    },
    afterMark: { marginTop: 34 },
    afterHex: { marginTop: 22 },
    /** The screens add the safe area to it. */
    storyFoot: { paddingHorizontal: 12, paddingBottom: 14 },
    doors: { gap: 10, marginTop: 20 },
    profileForm: { paddingHorizontal: 16, paddingBottom: 18 },
    fields: { gap: 14 },
    checks: { gap: 8, marginTop: 14 },
    resend: { marginTop: 14, alignItems: 'center' },
    tilt: { position: 'absolute', left: 40, right: 40 },
    cardLines: { gap: 10, marginTop: 14 },
    afterWords: { marginTop: 18 },
    afterFields: { marginTop: 16 },
    below: { marginTop: 12 },
    fixRow: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  }),
  /** How far below the top safe area a tilted card lies. */
  tiltTop: 106,
};
