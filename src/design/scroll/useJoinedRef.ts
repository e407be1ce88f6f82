import { type Ref, type RefCallback, useState } from 'react';
import type { ScrollView } from 'react-native';
import type { Elastic } from './useElastic';
