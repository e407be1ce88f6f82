import { View } from 'react-native';
import { type Colourway, brand } from './brand';
import { markOutlines } from './markOutlines';

const grounds = {
  colour: brand.palette.ivory,
  night: brand.palette.night,
  tile: brand.appIcon.ground,
  couples: brand.palette.blush,
  ink: brand.palette.white,
  mono: brand.palette.charcoal,
};

/** The mark in each of its colourways, on a ground it is made for. */
export const Colourways = () => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap' }}>
    {Object.entries(grounds).map(([name, ground]) => (
      <View key={name} style={{ width: '50%', backgroundColor: ground }}>
        <Mark colourway={brand.colourways[name as keyof typeof grounds]} id={name} />
      </View>
    ))}
  </View>
);

function Mark({ colourway: { back, front, rim, gap }, id }: { colourway: Colourway; id: string }) {
  const { maskKeep, maskCut } = brand.mark;
  const cut = markOutlines.gap + (rim === 'none' ? 0 : markOutlines.rim);
  return (
    <svg viewBox={brand.mark.viewBox.join(' ')}>
      <mask id={id} maskUnits="userSpaceOnUse" x={0} y={0} width={120} height={120}>
        <rect width={120} height={120} fill={maskKeep} />
        <path d={markOutlines.front} fill={maskCut} stroke={maskCut} strokeWidth={2 * cut} strokeLinejoin="round" />
      </mask>
      <path d={markOutlines.back} fill={back} mask={gap ? `url(#${id})` : undefined} />
      {rim !== 'none' && (
        <path
          d={markOutlines.front}
          fill={front === 'none' ? 'none' : rim}
          stroke={rim}
          strokeWidth={2 * markOutlines.rim}
          strokeLinejoin="round"
        />
      )}
      {front !== 'none' && <path d={markOutlines.front} fill={front} />}
    </svg>
  );
}
