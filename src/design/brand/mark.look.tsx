import { View } from 'react-native';
import { brand } from './brand';
import { markSvg } from './markSvg';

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
        <div dangerouslySetInnerHTML={{ __html: markSvg(brand.colourways[name as keyof typeof grounds], name) }} />
      </View>
    ))}
  </View>
);
